using System.Numerics;
using Quillon.Keystrand.Localisation;
using Quillon.OffScreenIndicators;

namespace Amberlea.Tests.UI;

/// <summary>The small widgets that call the player, answer her and show how far things are.</summary>
public sealed class SignalTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1).Resize(1920, 1080);

    public SignalTests() => _game.Runtime.Screen.Size = new(1920, 1080);

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(0.4, 0)]
    [InlineData(1.0, 1)]
    [InlineData(3.5, 1)]
    [InlineData(4.2, 0)]
    public void What_cannot_be_undone_takes_a_second_tap_soon_after_the_first(double pause, int clicks)
    {
        ConfirmationButton? button = null;
        Load(canvas => button = canvas.AddTextButton<ConfirmationButton>("Discard", "Discard", ButtonStyle.No, Layout.Centre(300, 100)));
        var count = 0;
        button!.OnClicked += () => count++;
        Tap();
        Assert.Equal(("Click again", 1, 0), (button.Label!.Text, Hints(), count));
        _game.Frames((int)(pause * 60) - 2);
        Tap();
        Assert.Equal(clicks, count);

        _game.Frames(250);
        Assert.Equal(("Discard", 0), (button.Label.Text, Hints()));
        Tap();
        button.Object.Active = false;
        Assert.Equal("Discard", button.Label.Text);

        int Hints() => button.Object.FindAll<FloatingHelpTextUI>().Count();
    }

    [Fact]
    public void A_badge_pops_up_when_it_has_something_new_to_say()
    {
        AttentionBadgeUI? badge = null;
        Load(canvas => badge = RebuildAttentionBadgeUI.Build(canvas, Layout.Centre(50, 50)));
        Assert.Equal("", Seen());
        badge!.SetAttentionBadgeLevel(AttentionLevel.High);
        Assert.Equal(0, badge.Object.At("High")!.Transform.LocalScale.X);
        _game.Frames(50);
        badge.SetAttentionBadgeLevel(AttentionLevel.High);
        Assert.Equal(("High Arrow", 1f), (Seen(), badge.Object.At("High")!.Transform.LocalScale.X));
        badge.SetAttentionBadgeLevel(AttentionLevel.Low);
        Assert.Equal("Low Arrow", Seen());
        badge.SetIsVisible(false);
        Assert.Equal("", Seen());
        badge.SetAttentionBadgeLevel(AttentionLevel.None);
        Assert.False(badge.Object.Active);

        string Seen() => string.Join(' ', badge!.Object.Children.Where(c => c.Get<Image>()!.Enabled).Select(c => c.Name));
    }

    [Theory]
    [InlineData(150, 25, 100, 25, 0)]
    [InlineData(50, 100, 50, 50, 90)]
    [InlineData(250, 100, 100, 43.75, 20.556)]
    [InlineData(70, 225, 52.5, 50, 84.289)]
    [InlineData(50, 25, 50, 25, 90)]
    public void An_arrow_stands_where_the_way_to_its_target_leaves_the_view(
        float x, float y, float expectedX, float expectedY, float degrees)
    {
        var (position, direction) = new OffScreenIndicatorSolver().CalculateIndicator(new(x, y), new(0, 0, 100, 50));
        Assert.Equal((expectedX, expectedY), (position.X, position.Y));
        Assert.Equal(degrees, MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI, 0.01f);
    }

    [Fact]
    public void Arrows_point_at_what_is_out_of_sight_until_it_is_seen_or_gone()
    {
        OffScreenIndicatorPanel? panel = null;
        Camera? camera = null;
        var scene = _game.Show(
            s =>
            {
                camera = s.Add("Camera").Add(new Camera());
                panel = OffScreenIndicatorPanel.Build(s.AddCanvas("Canvas", CanvasOrder.PANEL));
            },
            bindings => OffScreenIndicatorPanel.Install(bindings, panel!));
        var (tree, bee) = (scene.Add("Tree", new Vector3(50, 0, 0)), scene.Add("Bee", new Vector3(-50, 0, 0)));
        foreach (var target in new[] { tree, tree, bee })
            panel!.RegisterIndicatorTarget(target);
        _game.Frames();
        Assert.Equal(["Indicator ➡️ Tree", "Indicator ➡️ Bee"], Arrows());
        Assert.Equal(180, Math.Abs(panel!.Object.Children[1].Transform.Rotation), 0);

        camera!.Transform.Position = new(50, 0, 0);
        _game.Frames();
        Assert.Equal(["Indicator ➡️ Bee"], Arrows());

        // Near the edge, where the arrows stand, it is still seen.
        camera.Transform.Position += tree.Transform.Position - new Vector3(camera.ToWorld(_game.Runtime.Screen.Size * 0.08f), 0);
        _game.Play(0.4);
        Assert.Equal(["Indicator ➡️ Bee"], Arrows());
        panel.HideAllIndicators();
        _game.Frames();
        Assert.Empty(Arrows());
        panel.ShowAllIndicators();
        bee.Destroy();
        camera.Transform.Position = Vector3.Zero;
        _game.Frames(2);
        Assert.Equal(["Indicator ➡️ Tree"], Arrows());
        Assert.Equal(1, panel.Object.Find<Image>()!.Transform.LocalScale.X, 0.01f);

        // One arrow does for two things that lie the same way.
        panel.RegisterIndicatorTarget(scene.Add("Bush", new Vector3(60, 1, 0)));
        _game.Frames();
        Assert.Equal(["Indicator ➡️ Tree"], Arrows());
        panel.DeregisterIndicatorTarget(tree);
        _game.Frames();
        Assert.Equal(["Indicator ➡️ Bush"], Arrows());

        IEnumerable<string> Arrows() =>
            panel!.Object.Children.Where(c => c.Active && c.Find<Image>() is { IsOn: true }).Select(c => c.Name);
    }

    [Theory]
    [InlineData(false, 0, 0.1, 0.325, "0.325 0.55 0.775")]
    [InlineData(true, 1, 0.55, 0.775, "0.325 0.55 0.775")]
    public void A_bar_shows_the_steps_that_are_done_and_the_next_one(bool runsOut, int step, float full, float pulsing, string dividers)
    {
        ProgressBar? bar = null;
        Load(canvas => bar = ProgressBar.Build(canvas, Layout.Centre(400 + (runsOut ? 20 : 8), 40 + (runsOut ? 26 : 10))));
        bar!.Setup(runsOut, 4);
        bar.SetupSegmentDividers(null);
        bar.UpdateProgress(step);
        var fills = bar.Object.At(runsOut ? "Sub bar" : "Main bar")!.Children;
        Assert.Equal(pulsing, ((UiRect)fills[0].Transform).AnchorMax.X, 3);
        Assert.Equal(full, ((UiRect)fills[1].Transform).AnchorMax.X, 3);
        Assert.Equal(
            dividers, string.Join(' ', bar.Object.At("Dividers")!.Children.Select(d => MathF.Round(((UiRect)d.Transform).AnchorMin.X, 3))));
    }

    [Theory]
    [InlineData("ja", "a b  c", "abc")]
    [InlineData("zh-hans", "a b", "a b")]
    [InlineData("en", "a b", "a b")]
    public void Joined_texts_lose_their_blanks_where_nobody_writes_them(string language, string text, string polished) =>
        Assert.Equal(polished, LanguageConnectionOperator.GetPolishedConnectedLocalizedContent(text, language));

    private void Load(Action<Canvas> build)
    {
        _game.Show(scene => build(scene.AddCanvas("Canvas", CanvasOrder.PANEL)), ConfirmationButton.Install);
        _game.Frames();
    }

    private void Tap()
    {
        _game.Runtime.Input.Press(0, new(960, 540));
        _game.Frames();
        _game.Runtime.Input.Release(0, new(960, 540));
        _game.Frames();
    }
}
