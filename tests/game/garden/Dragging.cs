using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Tests.Garden;

/// <summary>Drags with the left mouse button that a test can look at, or cut short, before they end.</summary>
internal static class Dragging
{
    private const int LEFT_BUTTON = -1;

    extension(HeadlessGame game)
    {
        /// <summary>Where the centre of a garden cell is in the window.</summary>
        public Vector2 Cell(int x, int y) => game.Runtime.Drawing.MainCamera!.ToScreen(FootprintHelper.ConvertCellPosToWorldPos(new(x, y)));

        public HeadlessGame Hold(Vector2 from, Vector2 to)
        {
            const int STEPS = 10;
            game.Runtime.Input.Press(LEFT_BUTTON, from);
            for (var step = 1; step <= STEPS; step++)
                game.Frames().Runtime.Input.Move(LEFT_BUTTON, Vector2.Lerp(from, to, step / (float)STEPS));
            game.Frames().Runtime.Input.Move(LEFT_BUTTON, to + Vector2.One);
            return game.Play(0.3);
        }

        public HeadlessGame LetGo()
        {
            game.Runtime.Input.Release(LEFT_BUTTON, game.Runtime.Input.MousePosition);
            return game.Play(0.5);
        }

        /// <summary>The window loses the focus and gets it back.</summary>
        public HeadlessGame LookAway()
        {
            game.Runtime.ChangeFocus(false);
            game.Frames().Runtime.ChangeFocus(true);
            return game.Play(0.5);
        }
    }
}
