using System.Numerics;
using Amberlea.Services;

namespace Amberlea.Tests.UI;

public sealed class PanelTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1).Resize(1920, 1080);
    private readonly Canvas _canvas;
    private readonly UiRect _holder;
    private readonly UIAnimator _animator;

    public PanelTests()
    {
        Canvas? canvas = null;
        UIAnimator? animator = null;
        _game.Show(
            scene =>
            {
                canvas = scene.AddCanvas("Canvas", CanvasOrder.PANEL);
                var panel = canvas.AddPanel("Panel", Layout.Fill());
                var holder = (UiRect)panel.AddPanel("Holder", Layout.Centre(600, 300)).Transform;
                animator = panel.Add(
                    new UIAnimator { ParentCanvas = canvas, MovementHolder = holder, AnimationOutType = AnimationOut.ToBottom });
            });
        (_canvas, _animator, _holder) = (canvas!, animator!, animator!.MovementHolder);
        _game.Frames();
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(1920, 1080)]
    [InlineData(960, 540)]
    public void A_panel_slides_in_from_beyond_the_edge_and_out_again_in_any_window(int width, int height)
    {
        _game.Runtime.Screen.Size = new(width, height);
        _game.Frames();
        var slide = _animator.AnimateInAsync();
        Assert.Equal(width, _holder.WorldRect.X, 1);
        Assert.Contains(_game.Runtime.Audio.Playing, sound => sound.Path == "event:/SFX/BasicUI/Panel_Slide_In");
        _game.Frames(6, 0.1);
        Assert.True(slide.IsCompletedSuccessfully);
        Assert.Equal(Vector2.Zero, _holder.AnchoredPosition);

        slide = _animator.AnimateOutAsync();
        _game.Frames(6, 0.1);
        Assert.True(slide.IsCompletedSuccessfully);
        Assert.Equal((0f, -1230f), (_holder.LocalPosition.X, _holder.LocalPosition.Y));
    }

    [Fact]
    public void A_panel_grows_in_place_and_can_be_put_right_for_another_way_in()
    {
        var grow = _animator.AnimateInAsync(AnimationIn.ScaleIn, 0.2f, Ease.Linear);
        Assert.Equal((Vector3.Zero, Vector2.Zero), (_holder.LocalScale, _holder.AnchoredPosition));
        _game.Frames(4, 0.1);
        Assert.True(grow.IsCompletedSuccessfully);
        Assert.Equal(1, _holder.LocalScale.X);

        _animator.AnimateOutAsync(AnimationOut.ScaleOut, 0, Ease.Linear).Forget();
        _game.Frames();
        Assert.Equal(0, _holder.LocalScale.X);
        _animator.SetToInitialSizeOrPosition(AnimationIn.FromBottom, true);
        Assert.Equal(Vector3.One, _holder.LocalScale);
    }

    [Fact]
    public void A_destroyed_panel_stops_where_it_is_and_cancels_its_waiters()
    {
        var slide = _animator.AnimateOutAsync();
        _game.Frames(2, 0.1);
        _animator.Object.Destroy();
        _game.Frames();
        var place = _holder.LocalPosition;
        _game.Frames(3, 0.1);
        Assert.True(slide.IsCanceled);
        Assert.Equal(place, _holder.LocalPosition);
        Assert.True(_animator.AnimateInAsync((AnimationIn)7, 1, Ease.Linear).IsFaulted);
    }

    [Fact]
    public void Whoever_closes_a_panel_it_leaves_in_one_slide()
    {
        var settings = _game.Get<SettingsPanelSceneController>();
        settings.OpenMenuAsync().Forget();
        var paper = _game.Play().Find("Holder/Paper");
        Task[] closings = [settings.CloseMenuAsync(), settings.CloseMenuAsync()];
        _game.Play(0.2);
        Assert.True(((UiRect)paper.Transform).WorldRect.Centre.Y < 0);
        Assert.Contains("SettingsPanel", _game.Screens);
        _game.Play(0.2);
        Assert.DoesNotContain("SettingsPanel", _game.Screens);
        Assert.All(closings, closing => Assert.True(closing.IsCompletedSuccessfully));
    }

    [Fact]
    public void In_half_a_screen_a_wide_panel_gets_smaller_and_at_4_to_3_it_is_as_large_as_the_height_allows()
    {
        var paper = (UiRect)_game.Open("SupportDeskScene").Resize(960, 1040).Play().Find("Holder/Paper").Transform;
        Assert.True(paper.WorldRect.X > 0 && paper.WorldRect.Right < 960, $"{paper.WorldRect} is cut off.");
        _game.Resize(1440, 1080);
        Assert.Equal(paper.Width, paper.WorldRect.Width, tolerance: 0.1f);
    }

    [Fact]
    public void Pages_glide_to_their_bounds_and_a_spinner_turns()
    {
        var viewport = _canvas.AddPanel("Viewport", Layout.Centre(200, 100));
        var column = viewport.AddPanel("Column", Layout.TopStrip(350)).Add(new LineLayout { IsColumn = true, Spacing = 20 });
        var pages = viewport.Add(new CustomScrollView { Viewport = (UiRect)viewport.Transform, Contents = column });
        var spinner = _canvas.AddPanel("Spinner", Layout.Centre(10, 10)).Add(new UISpinner { Speed = 2 });
        _game.Frames();
        Assert.Equal(-10, Top());

        pages.ScrollDown();
        _game.Frames(1, 0.01);
        Assert.Equal(10, Top(), 1);
        _game.Frames(1, 0.1);
        Assert.Equal(90, Top(), 1);
        for (var i = 0; i < 4; i++)
            pages.ScrollDown();
        _game.Frames(1, 0.1);
        Assert.Equal(260, Top(), 1);
        Assert.Equal(0.21f * 720 % 360, spinner.Transform.LocalRotation, 1);

        float Top() => ((UiRect)column.Transform).OffsetMax.Y;
    }
}
