using Quillon.Keystrand.Data;

namespace Amberlea.Tutorials;

/// <summary>What the save keeps of both tutorials, and of the explanations that are given only once.</summary>
[SavedObject]
public sealed class TutorialListModel : IDataBucket
{
    [Saved("MainTutorial")] public TutorialModel MainTutorialModel { get; set; } = new();
    [Saved("HintTutorial")] public TutorialModel HintTutorialModel { get; set; } = new();
    [Saved] public bool HintPanelCollapsed { get; set; } = true;
    [Saved] public bool ShownBeePowerNagScreen { get; set; }
    [Saved] public bool ShownBouquetOrderIntroScreen { get; set; }

    public void Clear()
    {
        (MainTutorialModel, HintTutorialModel) = (new(), new());
        HintPanelCollapsed = true;
        ShownBeePowerNagScreen = ShownBouquetOrderIntroScreen = false;
    }

    public void PostDeserialise() => (MainTutorialModel, HintTutorialModel) = (Usable(MainTutorialModel), Usable(HintTutorialModel));

    private static TutorialModel Usable(TutorialModel loaded) => loaded.CurrentIndex >= 0 ? loaded : new();
}

/// <summary>How far a tutorial has come. The index points into its list of steps, so the order of that list is part of the save.</summary>
[SavedObject]
public sealed class TutorialModel
{
    [Saved] public int CurrentIndex { get; set; }
    [Saved] public int CurrentStepProgress { get; set; }
}
