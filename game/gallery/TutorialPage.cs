using Amberlea.Tutorials;

namespace Amberlea.Gallery;

/// <summary>The tutorial's card, a hint and the arrow. The list shows any of the steps; its "?" opens the step's picture.</summary>
[Scene(KEY + "/Tutorial")]
public sealed class TutorialPage() : GalleryPage("Tutorial")
{
    public override void Bind(Bindings bindings)
    {
        SampleGame.Bind(bindings);
        var stage = bindings.Container.Scene.At("Canvas/Paper/Inside/Card, hint and arrow/Inside")!;
        bindings.Factory<TutorialPanel.Factory>().From(stage.At("Edge")!, TutorialPanel.Build);
        bindings.Factory<HintPanel.HintPanelFactory>().From(stage.At("Edge")!, HintPanel.Build);
        bindings.Factory<TutorialHelperArrow.Factory>().From(stage, TutorialHelperArrow.Build);
    }

    protected override void Fill(SceneObject paper)
    {
        var list = AddList(AddCard(paper, "Steps", 0, 0, 0.35f, 1));
        var stage = AddCard(paper, "Card, hint and arrow", 0.35f, 0, 1, 1);
        stage.Add<ClipArea>();
        stage.AddPanel("Edge", Layout.TopRight(width: 0, height: 0));
        paper.Add(new Chooser(list));
    }

    private sealed class Chooser(ScrollView list) : Component
    {
        [Inject] private readonly TutorialManager _tutorials = null!;
        [Inject] private readonly Inventory _inventory = null!;
        [Inject] private readonly TutorialPanel.Factory _cards = null!;
        [Inject] private readonly HintPanel.HintPanelFactory _hints = null!;
        [Inject] private readonly TutorialHelperArrow.Factory _arrows = null!;
        private TutorialPanel? _shown;

        protected override void OnStart() => ListAsync().Forget();

        private async Task ListAsync()
        {
            await Await(_tutorials.InitialiseAsync());
            foreach (var (index, step) in _tutorials.MainTutorial!.Steps.Index())
                AddChoice(list, $"{index}: {step.TitleText}", () => Show(step, _cards.Create));
            foreach (var (index, hint) in _tutorials.HintTutorial!.Steps.Index())
                AddChoice(list, $"Hint {index}", () => Show(hint, _hints.Create));
            Show(_tutorials.MainTutorial.Steps[0], _cards.Create);
            _arrows.Create(TutorialPanel.TUTORIAL_CONTEXT_ID, 90);
        }

        private void Show(TutorialStep step, Func<Tutorial, TutorialPanel> create)
        {
            _shown?.Object.Destroy();
            var sample = step with { Initialise = _ => { }, AutoMoreInfoPopupDelay = -1 };
            _shown = create(Tutorial.NewBuilder(_inventory, new()).AddSteps(sample).Build());
            _shown.AnimateInPanelAsync(onFinish: () => { }).Forget();
        }
    }
}
