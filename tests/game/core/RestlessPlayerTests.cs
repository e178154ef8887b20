using System.Numerics;

namespace Amberlea.Tests.Core;

public sealed class RestlessPlayerTests
{
    private readonly HeadlessGame _game = HeadlessGame.New();
    private readonly RandomSource _random = new(5);

    /// <summary>Any exception that this raises fails the test.</summary>
    [Fact]
    public void Nothing_that_fingers_keys_and_windows_do_breaks_the_game()
    {
        using var game = _game;
        var (input, screen) = (game.Runtime.Input, game.Runtime.Screen);
        for (var i = 0; i < 4000; i++)
        {
            var (finger, place) = (_random.Range(-3, 3), PlaceOn(screen));
            switch (_random.Below(200))
            {
                case < 60: input.Press(finger, place); break;
                case < 120: input.Release(finger, place); break;
                case < 170: input.Move(finger, place); break;
                case < 180: input.TurnWheel(_random.Range(-3, 4)); break;
                case < 190: input.PressKey(Key.Escape); break;
                case < 198: input.ReleaseKey(Key.Escape); break;
                case 198: screen.Size = new(_random.Range(200, 2000), _random.Range(200, 1200)); break;
                default:
                    game.Runtime.ChangeFocus(false);
                    Assert.Empty(input.Pointers);
                    game.Runtime.ChangeFocus(true);
                    break;
            }

            game.Play(1 / 60.0);
            Assert.False(game.Runtime.Drawing.Draw().Pieces.IsEmpty);
        }
    }

    private Vector2 PlaceOn(Screen screen) => screen.Size * new Vector2(_random.Unit(), _random.Unit());
}
