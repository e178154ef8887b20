/*
 * Lets one choose a skeleton, then its skins and animations, and plays the result on a single
 * stage. Choosing a figure runs Show, which dresses the stage and refills the other two lists with
 * buttons bound to that figure's data. Choosing a skin runs Wear again, choosing an animation only
 * plays it.
 */
namespace Amberlea.Gallery;

/// <summary>Every moving figure with all that it can wear and do.</summary>
[Scene(KEY + "/Figures")]
public sealed class FiguresPage() : GalleryPage("Figures")
{
    protected override void Fill(SceneObject paper)
    {
        var figures = AddList(AddCard(paper, "Figure", 0, 0, 0.2f, 1));
        var skins = AddList(AddCard(paper, "Skin", 0.2f, 0, 0.42f, 1));
        var stage = AddCard(paper, "On stage", 0.42f, 0, 0.78f, 1).AddPanel("Figure", Layout.Centre(0, 0)).Add<SkeletonImage>();
        var animations = AddList(AddCard(paper, "Animation", 0.78f, 0, 1, 1));

        foreach (var key in paper.Runtime.Skeletons.Keys.Order(StringComparer.Ordinal))
            AddChoice(figures, key, () => Show(key));
        Show("bee");

        void Show(string key)
        {
            var data = paper.Runtime.Skeletons.Find(key);
            // Puts the new figure on the stage before the animation buttons that play on it are
            // made.
            Wear("");
            Clear(skins);
            foreach (var skin in data.Skins.Keys)
                AddChoice(skins, skin.Length > 0 ? skin : "(as it is)", () => Wear(skin));
            Clear(animations);
            foreach (var animation in data.Animations.Keys)
                AddChoice(animations, animation, () => stage.Skeleton!.Play(animation, loop: true));

            void Wear(string skin)
            {
                // A change of skin keeps the running animation. For another figure this is null,
                // because its animations may have other names, and the first one is played
                // instead.
                var playing = stage.Skeleton is { } before && before.Data == data ? before.Playing()?.Animation.Name : null;
                stage.Show(data, skin);
                stage.Skeleton!.Play(playing ?? data.Animations.Keys.First(), loop: true);
                var bounds = stage.Skeleton.Bounds;
                // Moves the figure against its own centre: a centre at 0.5 shifts it by -96.
                stage.Rect.AnchoredPosition = new(0, -192 * bounds.Centre.Y);
            }
        }
    }

    private static void Clear(ScrollView list)
    {
        // Walks a copy, so that destroying a child cannot disturb the loop.
        foreach (var child in list.Content.Object.Children.ToArray())
            child.Destroy();
    }
}
