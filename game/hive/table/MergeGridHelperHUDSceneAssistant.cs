/*
 * Builds the clear tool and a text hint for its HUD, and decides when the hint is seen. UpdateHint
 * holds the rule: it runs at the start, after merges and collections, and when the player's level
 * changes. It compares the wanted state with the shown one, and starts a fade only when they
 * differ.
 */
using System.Numerics;
using Amberlea.HUD;
using Amberlea.Levels;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Hive;

/// <summary>Holds the clear tool, and tells a beginner who hesitates that finished items are collected by a tap.</summary>
public sealed class MergeGridHelperHUDSceneAssistant : HUDSceneAssistant
{
    private const int MAX_HELP_PLAYER_LEVEL = 5;
    private const float HINT_DELAY = 2.5f;
    private const float FADE_IN_DURATION = 0.55f;
    private const float FADE_OUT_SPEED = 3;

    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    private Label _collectableHelpText = null!;
    private bool _isShowingCollectableHelpText;

    protected override void Build(SceneObject holder)
    {
        MergeGridClearAbilityIcon.Build(holder);
        var strip = holder.AddPanel("Strip", HUDPlaces.BottomStrip);
        _collectableHelpText = strip
            .AddText("Hint", "MERGE_COLLECT_HINT", TextStyle.Outlined.OneLine(), Layout.Bottom(520, 50).About(0.5f, 0.5f)).Label!;
        // Matches the initial false of _isShowingCollectableHelpText; UpdateHint relies on the two
        // agreeing.
        _collectableHelpText.Object.Active = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateHint();
        Observe<Action<IReadOnlyList<IMergeGridStateChangeRecord>>>(
            h => _table.OnGridChanged += h, h => _table.OnGridChanged -= h, OnGridChanged);
        Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
            h => _milestoneManager.OnPlayerLevelChanged += h, h => _milestoneManager.OnPlayerLevelChanged -= h, (_, _) => UpdateHint());
    }

    /// <summary>Only a merge or a collection changes the hint: what a bundle brings doesn't call it up.</summary>
    private void OnGridChanged(IReadOnlyList<IMergeGridStateChangeRecord> records)
    {
        // A merge or a collection brings a Remove record. A sweep with the broom does too, but its
        // source is CLEARED and it is passed over.
        if (records.OfType<MergeGridStateChangeRecord_Remove>().Any(removal => removal.RemovedSource != MergeGridItemRemovedSource.CLEARED))
            UpdateHint();
    }

    private void UpdateHint()
    {
        var shouldShow = _milestoneManager.PlayerLevel <= MAX_HELP_PLAYER_LEVEL && _table.HasAnyCollectableItems();
        if (shouldShow == _isShowingCollectableHelpText)
            return;

        _isShowingCollectableHelpText = shouldShow;
        var hint = _collectableHelpText;
        // Without this, a fade-out still under way would switch the hint off after it had been
        // called back.
        Tweens.Kill(hint.Object);
        if (!shouldShow)
        {
            // At 3 per second a full hint is gone in a third of a second, a half-faded one in a
            // sixth.
            hint.FadeTo(0, Pace.PerSecond(FADE_OUT_SPEED), Ease.OutSine).OnCompleted(() => hint.Object.Active = false);
            return;
        }

        (hint.Object.Active, hint.Alpha, hint.Transform.LocalScale) = (true, 0, Vector3.One);
        hint.FadeTo(1, FADE_IN_DURATION, Ease.InSine).After(HINT_DELAY).Unscaled();
        // The first swell begins 2.5 + 1 = 3.5 seconds after the call, when the fade, done at 2.5
        // + 0.55 = 3.05, is over.
        Tweens.Sequence(hint)
            .Interval(1)
            .Append(hint.ScaleTo(1.5f, 1.5, Ease.InOutSine))
            .Append(hint.ScaleTo(1, 1, Ease.InSine))
            .RepeatForever()
            .After(HINT_DELAY);
    }
}
