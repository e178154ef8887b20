using Amberlea.Save;
using Amberlea.Services;
using Amberlea.Tests.Platform;
using Gatewise.Managers;

namespace Amberlea.Tests.Save;

public sealed class DeviceChoicesTests : IDisposable
{
    private readonly TestPlatform _platform = new();

    public void Dispose() => _platform.Dispose();

    [Fact]
    public void Choices_stay_on_the_device_through_restarts()
    {
        using (var first = new PlayedGame(_platform))
        {
            var choices = first.Get<MellixUserData>();
            choices.SaveState();
            Assert.False(File.Exists(choices.SavePath));

            choices.Initialise();
            choices.EnabledNotificationTypes = NotificationType.EventNotification | NotificationType.HiveNotification;
            choices.CutscenesEnabled = false;
            choices.SaveState();
            Assert.Contains(
                "\"EnabledNotificationTypes\":\"EventNotification, HiveNotification\"",
                File.ReadAllText(choices.SavePath),
                StringComparison.Ordinal);

            choices.CutscenesEnabled = true;
            choices.Restart();
            Assert.False(choices.CutscenesEnabled);
        }

        using var next = new PlayedGame(_platform);
        var kept = next.Get<MellixUserData>();
        kept.Initialise();
        Assert.Equal((false, true, 23), (kept.CutscenesEnabled, kept.TutorialEnabled, kept.DoNotDisturbStartHourNotifications));
    }

    [Fact]
    public void Saving_is_switched_off_at_once_and_for_the_next_start()
    {
        using var game = new PlayedGame(_platform);
        var saving = new List<string>();
        game.Get<IPersistenceManager>().OnSavingStarted += () => saving.Add("on");
        game.Get<IPersistenceManager>().OnSavingStopped += () => saving.Add("off");
        var choices = game.Get<MellixUserData>();
        choices.Initialise();
        choices.UpdateSaveState(true);
        choices.UpdateSaveState(false);
        Assert.Equal(["on", "off"], saving);

        choices.Restart();
        Assert.False(choices.SavingEnabled);
    }

    [Fact]
    public void A_damaged_file_gives_the_usual_choices_and_is_written_anew()
    {
        using var game = new PlayedGame(_platform);
        var choices = game.Get<MellixUserData>();
        File.WriteAllText(choices.SavePath, "{\"Tutorial");
        choices.Initialise();
        Assert.True(choices.TutorialEnabled);
        choices.SaveState();
        Assert.StartsWith("{\"TutorialEnabled\":true", File.ReadAllText(choices.SavePath), StringComparison.Ordinal);
    }
}
