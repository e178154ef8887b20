/*
 * Shows a translated text on the stage as a view with one label. Build creates both, and SetText
 * then decides by language whether the label is filled or switched off. Moving and scaling act on
 * the view, while fading, colouring and the exit act on the label.
 */
using System.Numerics;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Cutscenes;

/// <summary>Says in the player's language what a picture says in English. English players see it only if they want to.</summary>
public sealed class CutsceneSubtitleView : StageView
{
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;

    /// <summary>
    /// Set by Build right after the view is added, so a view made in another way has no text to
    /// work with.
    /// </summary>
    private LocalisedText _text = null!;

    private Label Label => _text.Label!;

    public static CutsceneSubtitleView Build(SceneObject parent)
    {
        var view = parent.AddPanel("Subtitle", Layout.Centre(1200, 160)).Add<CutsceneSubtitleView>();
        view._text = view.AddText("Text", "", TextStyle.Title with { EdgeColor = Palette.INK });
        return view;
    }

    /// <param name="text">A key. Where subtitles aren't wanted, the label goes for good.</param>
    public void SetText(string text, Action? onCompleteAction = null)
    {
        // Both conditions are needed to hide it: the language is English and subtitles aren't
        // forced. In any other language the key is looked up and shown.
        if (_localisationProvider.Language == LanguageId.English && !_cutsceneSceneController.ForceSubtitlesForEnglish)
            _text.Object.Active = false;
        else
            _text.SetKeyAndUpdate(text);
        // Called in both cases, so whoever waits for it goes on even when nothing is shown.
        onCompleteAction?.Invoke();
    }

    /// <summary>
    /// Depth is set to 0 along with the move.
    /// </summary>
    public Routine MoveSubtitleToPosition(
        Vector2 pos, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.MoveLocalTo(new Vector3(pos, 0), time, ease), waitForCompletion, onCompleteAction);

    public Routine ScaleSubtitle(
        Vector2 scale, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => this.ScaleTo(scale, time, ease), waitForCompletion, onCompleteAction);

    /// <summary>
    /// Works on a switched-off label's alpha only and doesn't bring the label back.
    /// </summary>
    public Routine FadeSubtitle(
        float fade, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => Label.FadeTo(fade, time, ease), waitForCompletion, onCompleteAction);

    public Routine ColorSubtitle(
        Color color, float time, Ease ease = Ease.Linear, bool waitForCompletion = true, Action? onCompleteAction = null) =>
        Animate(() => Label.TintTo(color, time, ease), waitForCompletion, onCompleteAction);

    /// <inheritdoc cref="CutscenePropView.AnimateAndDestroy"/>
    public Routine AnimateAndDestroy(ViewTransitionTypes transitionType, float duration = 1, bool waitForCompletion = true) =>
        Exit(transitionType, duration, waitForCompletion, Label);

    public sealed class Factory : Factory<CutsceneSubtitleView>;
}
