using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Proves that the tables fit together and that the game in them can be played. Every fault stops the build.</summary>
public static class ContentChecks
{
    public static void Run(ContentTables tables, Faults faults)
    {
        faults.Guard(() => ReferenceChecks.Run(tables, faults));
        if (faults.Any)
            return; // The others follow references and would only repeat these faults.

        Action<ContentTables, Faults>[] checks =
        [
            TextChecks.Run,
            MergeChecks.Run,
            PriceChecks.Run,
            WorkshopChecks.Run,
            BeeChecks.Run,
            GardenChecks.Run,
            MapChecks.Run,
            PeopleChecks.Run,
            EventChecks.Run,
            FirstStepsChecks.Run,
            Playthrough.Run,
        ];
        foreach (var check in checks)
            faults.Guard(() => check(tables, faults));
    }
}
