using System.Numerics;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Core;

/// <summary>Fingers, keys and windows do anything at any moment. An exception fails the test.</summary>
public sealed class RandomInputTests
{
    private readonly RandomSource _random = new(5);

    [Fact]
    public void Random_input_breaks_nothing_in_a_new_game()
    {
        using var game = HeadlessGame.New();
        Fidget(game, steps: 4000);
    }

    [Theory]
    [InlineData("BUILDING_DECORATION", "RebuildBuildingPanelScene")]
    [InlineData("SITE_WALNUT", "ExpeditionPanel")]
    [InlineData("BUILDING_NOTICEBOARD", "OrderBoard")]
    [InlineData("BUILDING_GARDEN", "StoreGardenScene")]
    public void Random_input_breaks_nothing_on_the_map_and_behind_its_doors(string place, string screen)
    {
        using var game = MapPlayer.With(
            quarters: 3,
            "DISCOVERY_SITE_WALNUT", "DISCOVERY_BUILDING_DECORATION", "DISCOVERY_BUILDING_NOTICEBOARD", "UPGRADE_BUILDING_NOTICEBOARD",
            "DISCOVERY_BUILDING_GARDEN", "UPGRADE_BUILDING_GARDEN");
        game.Give("ITEM_NECTAR", 500).Give("ITEM_023", 9).Give("ITEM_024", 9).LookAt(place).Tap(place).Await(screen);
        Fidget(game, steps: 1200);
    }

    private void Fidget(HeadlessGame game, int steps)
    {
        var (input, screen) = (game.Runtime.Input, game.Runtime.Screen);
        for (var i = 0; i < steps; i++)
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
