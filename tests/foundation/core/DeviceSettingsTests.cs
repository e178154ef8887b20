using Amberlea.Tests.Engine;
using Quillon.Keystrand.Data;

namespace Amberlea.Tests.Foundation.Core;

public sealed class DeviceSettingsTests : IDisposable
{
    private const string NEW =
        """{"AudioVolume":{"_d":0.5},"MusicVolume":{"_d":0.5},"AmbienceVolume":{"_d":0.5},"CancelSeconds":{"_d":1.0},"HighGraphics":{"_d":true},"LimitFrameRate":{"_d":false},"IgnoreBackgroundAudio":{"_d":false},"ShouldCheckDeviceGraphicsCapabilities":true,"UserSelectedLanguage":43,"DontAskAgainPermissionStorageWrite":false}""";

    private readonly TestRuntime _game = new();
    private readonly FoundationUserData _settings;

    public DeviceSettingsTests() => _settings = new(_game.Runtime.Device);

    private bool IsWritten => File.Exists(_settings.SavePath);

    public void Dispose() => _game.Dispose();

    [Fact]
    public void What_a_file_lacks_keeps_its_value()
    {
        Assert.Equal(NEW, _settings.ToJson());
        File.WriteAllText(_settings.SavePath, """{"MusicVolume":{"_d":0.2}}""");
        Assert.True(_settings.LoadState());
        Assert.Equal(
            NEW.Replace("\"MusicVolume\":{\"_d\":0.5}", "\"MusicVolume\":{\"_d\":0.2}", StringComparison.Ordinal), _settings.ToJson());
    }

    [Fact]
    public void Nothing_is_written_before_the_load_is_complete_or_while_saving_pauses()
    {
        var loads = 0;
        _settings.OnDataLoaded += () => loads++;
        Assert.True(_settings.LoadState());
        _settings.SaveState(true);
        Assert.Equal((1, false), (loads, IsWritten));

        _settings.SetLoadComplete();
        _settings.PauseSaving(true);
        _settings.PauseSaving(true);
        _settings.PauseSaving(false);
        Assert.Equal("Pause Saving = True (1)", _game.Lines[^1].Text);
        Assert.True(_settings.SaveStateQueued());
        Assert.False(IsWritten);

        _settings.PauseSaving(false);
        Assert.True(_settings.SaveStateQueued());
        Assert.True(IsWritten);

        _settings.ResetState();
        Assert.Equal((1f, false), (_settings.MusicVolume.Value, IsWritten));
    }

    [Fact]
    public void Settings_that_must_not_be_saved_leave_the_file_alone()
    {
        File.WriteAllText(_settings.SavePath, "{}");
        var guest = new FoundationUserData(_game.Runtime.Device, disableSave: true);
        guest.LoadState();
        guest.SetLoadComplete();
        guest.SaveState(true);
        guest.ResetState();
        Assert.Equal("{}", File.ReadAllText(_settings.SavePath));
    }

    [Theory]
    [InlineData("[]")]
    [InlineData("{\"MusicVolume\":{\"_d\":0.2}")]
    [InlineData("{\"MusicVolume\":7}")]
    public void A_damaged_file_is_told_and_the_next_save_replaces_it(string text)
    {
        File.WriteAllText(_settings.SavePath, text);
        _settings.OnDataLoaded += () => Assert.Fail("Nothing was loaded.");
        Assert.False(_settings.LoadState());
        Assert.Equal(LogLevel.Error, _game.Lines[^1].Level);

        _settings.SetLoadComplete();
        _settings.SaveState(true);
        Assert.True(new FoundationUserData(_game.Runtime.Device).LoadState());
    }
}
