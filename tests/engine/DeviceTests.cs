namespace Amberlea.Tests.Engine;

public sealed class DeviceTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_device_without_services_refuses_what_a_player_would_notice()
    {
        var device = _game.Runtime.Device;
        device.Notifications.RequestPermission();
        Assert.Equal(NotificationPermission.Blocked, device.Notifications.Permission);
        Assert.False(device.Haptics.IsSupported);

        device.Adverts.OnStarted += failure => _game.Steps.Add(failure ?? "started");
        device.Adverts.Start("key");
        var advert = device.Adverts.NewRewarded("unit");
        advert.OnStep += (step, _) => _game.Steps.Add($"{step}");
        advert.Load();
        advert.Show("MysteryBox");
        Assert.Equal("This device shows no adverts., LoadFailed, DisplayFailed", _game.TakeSteps());
        Assert.False(advert.IsReady);
    }

    [Fact]
    public void A_device_keeps_its_ID_unless_both_copies_are_damaged()
    {
        var folder = _game.Runtime.Device.DataFolder;
        var id = new Device(folder).UniqueId;
        Assert.Equal(id, new Device(folder).UniqueId);

        File.WriteAllText(Path.Combine(folder, "device.id"), id + "\0\n");
        Assert.Equal(id, new Device(folder).UniqueId);
        File.WriteAllText(Path.Combine(folder, "device.id"), id + "\0\n");
        File.WriteAllText(Path.Combine(folder, "device.id.copy"), id);
        var anew = new Device(folder).UniqueId;
        Assert.True(Guid.TryParse(anew, out _) && anew != id);
        Assert.Equal(anew, new Device(folder).UniqueId);
    }

    [Fact]
    public void Notifications_and_adverts_can_be_played_by_a_test()
    {
        var notifications = _game.Runtime.Device.Notifications;
        notifications.IsSupported = true;
        notifications.RequestPermission();
        Assert.Equal(NotificationPermission.Allowed, notifications.Permission);

        var reminder = new Notification("game", "Honey!", "The jars are full.", new(2027, 4, 2));
        notifications.Send(reminder, 1);
        Assert.Equal(2, notifications.Send(reminder));
        notifications.Send(reminder with { Title = "Seeds!" }, 1);
        Assert.Equal(["Seeds!", "Honey!"], notifications.Scheduled.OrderBy(s => s.Key).Select(s => s.Value.Title));
        notifications.CancelAll();
        Assert.Empty(notifications.Scheduled);

        _game.Runtime.Device.Adverts.IsSupported = true;
        var advert = _game.Runtime.Device.Adverts.NewRewarded("unit");
        advert.OnStep += (step, _) => _game.Steps.Add($"{step}");
        advert.Load();
        Assert.False(advert.IsReady);
        advert.Report(AdvertStep.Loaded);
        Assert.True(advert.IsReady);
        advert.Show("ItemSnail");
        advert.Report(AdvertStep.Displayed);
        Assert.Equal(("ItemSnail", false, "Loaded, Displayed"), (advert.Placement, advert.IsReady, _game.TakeSteps()));
    }
}
