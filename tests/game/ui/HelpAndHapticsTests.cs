/*
 * Covers two small kinds of feedback: the floating help text, which is followed frame by frame
 * until it removes itself, and haptics, which are read from the simulated device.
 * HapticFeedbackController stands between the game and that device, and its on or off setting must
 * survive a restart.
 */
using System.Numerics;

namespace Amberlea.Tests.UI;

public sealed class HelpAndHapticsTests
{
    [Fact]
    public void A_hint_rises_from_its_place_and_goes()
    {
        using var game = HeadlessGame.AtLevel(1);
        var scene = game.Show(_ => { }, bindings =>
            bindings.Factory<FloatingHelpText.Factory>().From("Hint", root => FloatingHelpText.Build(root, "No", 0)));
        var hint = scene.Container.Resolve<FloatingHelpText.Factory>().Create(new Vector3(2, 3, 0));
        // Starts at height 3 and has climbed a little over 4 units after 240 frames, with no
        // sideways drift. Fifteen frames later it is gone.
        game.Frames(4 * 60);
        Assert.Equal(2, hint.Transform.Position.X);
        Assert.InRange(hint.Transform.Position.Y, 7, 7.2f);
        game.Frames(15);
        Assert.True(hint.IsGone);
    }

    [Fact]
    public void Only_who_wants_to_feels_the_game()
    {
        using var game = HeadlessGame.New();
        var device = game.Runtime.Device.Haptics;
        var haptics = game.Get<HapticFeedbackController>();
        // Set first, so that the silence below comes from the player's setting and not from a
        // device without haptics.
        device.IsSupported = true;
        haptics.SetHapticsEnabled(false, saveImmediately: false);
        haptics.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        Assert.Null(device.PlayingPreset);

        haptics.SetHapticsEnabled(true, saveImmediately: true);
        haptics.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        Assert.Equal(HapticPreset.SoftImpact, device.PlayingPreset);
        haptics.PlayButtonHaptics(ButtonHapticsIntensity.Intensity4);
        // A button's pulses replace the preset that was playing: none is left, two pulses run, and
        // Selection is handed over as the fallback.
        Assert.Equal((null, 2, HapticPreset.Selection), (device.PlayingPreset, device.PlayingPulses.Count, device.Fallback));
        haptics.StopHapticFeedback();
        Assert.Empty(device.PlayingPulses);
        Assert.True(game.Restart().Get<HapticFeedbackController>().HapticsEnabled);
    }
}
