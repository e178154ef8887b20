/*
 * Tells kinds of expedition apart, in design data and save.
 */
namespace Amberlea.Expeditions;

public enum ExpeditionType
{
    Unknown = 0,
    STORY = 1,
    DISCOVERY = 2,
    SITE = 3,
    GENERATED = 4,
}
