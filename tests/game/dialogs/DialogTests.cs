using Amberlea.Items;
using Amberlea.ModalDialogs;
using Amberlea.ModalDialogSystem;

namespace Amberlea.Tests.Dialogs;

public sealed class DialogTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();
    private readonly List<string> _answers = [];

    private ModalDialogController Dialogs => _game.Get<ModalDialogController>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Rewards_and_letters_that_come_at_once_are_shown_one_after_another()
    {
        var nectar = new ReadOnlyItemCollection([ItemAmount.Parse("ITEM_NECTAR:5")]);
        string[] titles = ["a reward", "a letter", "another reward", "another letter"];
        foreach (var title in titles)
        {
            Dialogs.Enqueue(title.Contains("reward", StringComparison.Ordinal)
                ? new RewardModalDialog(title, "", [new("OKAY")], _game.Get<RewardModalDialogSceneController>(), nectar, Callback: Note)
                : new MailModalDialog(title, "", [new("OKAY")], _game.Get<MailModalDialogSceneController>(), nectar, Callback: Note));

            void Note(ModalDialogResultType answer) => _answers.Add($"{title} {answer}");
        }

        var shown = new List<string>();
        while (_answers.Count < titles.Length)
        {
            _game.Play();
            shown.Add(_game.TextOf("Dialog/Ribbon/Title"));
            _game.Tap("Buttons/Accept").Play(0.2);
            Assert.Equal($"{shown[^1]} ACCEPTED", _answers[^1]);
        }

        Assert.Equal(titles.Order(), shown.Order());
        Assert.Equal((0, false), (Dialogs.DialogQueueLength, Dialogs.IsShowingDialog));
    }
}
