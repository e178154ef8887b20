/*
 * Numbers the games whose calendars can be looked up, and the kinds of live event, None included.
 */
namespace Hubline.Data.Enums;

public enum QuillonGame
{
    Wingdale = 0,
    Glimmerfall = 1,
    Rippletide = 2,
    Purrloft = 3,
    WingdaleVR = 4,
    Nestbury = 5,
    Timberkin = 6,
    Plumewood = 7,
    Burrowmere = 8,
    Amberlea = 9,
}

public enum CalendarEventType
{
    Event = 0,
    MiniEvent = 1,
    Bonus = 2,
    None = 3,
}
