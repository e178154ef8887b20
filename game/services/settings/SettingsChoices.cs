using System.Globalization;
using Amberlea.Save;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Localisation;
using Quillon.Lists;

namespace Amberlea.Services;

/// <summary>The rows of the settings in which the player chooses something: volumes, language, haptics and reminders.</summary>
public sealed class SettingsChoices(
    FoundationUserData foundationUserData,
    MellixUserData userData,
    LocalisationConfiguration localisationConfiguration,
    ILocalisationProvider localisationProvider,
    HapticFeedbackController hapticFeedbackController,
    NotificationController notificationController,
    SettingsPanelSceneController sceneController,
    AudioController audioController,
    Device device)
{
    private const int AUDIO_SLIDER_MODULUS = 5;
    private const float CONTROL_WIDTH = 520;

    /// <summary>Each is named in its own words.</summary>
    private static readonly (LanguageId Language, string Name)[] AVAILABLE_LANGUAGES =
    [
        (LanguageId.English, "English"),
        (LanguageId.French, "Français"),
        (LanguageId.Italian, "Italiano"),
        (LanguageId.German, "Deutsch"),
        (LanguageId.Spanish, "Español"),
        (LanguageId.Japanese, "日本語"),
        (LanguageId.ChineseSimplified, "汉语"),
        (LanguageId.ChineseTraditional, "漢語"),
        (LanguageId.Korean, "한국어"),
    ];

    private int _audioSliderDividend;

    public void AddTo(IPlaced list)
    {
        AddVolume(AddRow(list, "Music", "SETTINGS_MUSIC", "icon-music"), foundationUserData.MusicVolume);
        AddVolume(AddRow(list, "Ambience", "SETTINGS_AMBIENCE", "icon-leaf"), foundationUserData.AmbienceVolume);
        AddVolume(AddRow(list, "Effects", "SETTINGS_EFFECTS", "icon-sound"), foundationUserData.AudioVolume);

        var languages = Array.FindAll(AVAILABLE_LANGUAGES, l => localisationConfiguration.SupportedLanguages.Contains(l.Language));
        if (languages.Length > 1)
            AddLanguages(AddRow(list, "Language", "SETTINGS_LANGUAGE", "icon-globe"), languages);
        if (device.Haptics.IsSupported)
            AddHaptics(AddRow(list, "Haptics", "", "ui-hint-hand"));
        if (!device.Notifications.IsSupported)
            return;

        AddReminder(AddRow(list, "Events", "SETTINGS_REMIND_EVENTS", "icon-calendar"), NotificationType.EventNotification);
        AddReminder(AddRow(list, "Trips", "SETTINGS_REMIND_TRIPS", "icon-map"), NotificationType.IslandNotification);
        AddReminder(AddRow(list, "Garden", "SETTINGS_REMIND_GARDEN", "icon-leaf"), NotificationType.GardenNotification);
        AddReminder(AddRow(list, "Hive", "SETTINGS_REMIND_HIVE", "icon-hive-small"), NotificationType.HiveNotification);
        AddQuietHours(AddRow(list, "QuietHours", "", "icon-clock"));
    }

    private static SceneObject AddRow(IPlaced list, string name, string key, string icon)
    {
        var row = list.AddImage(name, "ui-card", Layout.Centre(0, 112)).Object;
        row.AddImage("Icon", icon, Layout.Left(76, 76).Moved(22, 0));
        row.AddText("Caption", key, TextStyle.Subheading.At(0, 0.5f).Fitted(), Layout.Fill(114, 8, CONTROL_WIDTH + 40, 8));
        return row;
    }

    private static Layout Control(float width, float height = 80, float right = 0) => Layout.Right(width, height).Moved(-24 - right, 0);

    /// <summary>Adds a list to choose from, which the back key closes before the settings.</summary>
    private static Dropdown AddList(SceneObject row, string name, Layout layout, string[] options)
    {
        var dropdown = row.AddDropdown(name, layout, options);
        dropdown.OnOpened += list => list.Add(new BackNavigationComponent { BackEvent = dropdown.Close });
        return dropdown;
    }

    private static LocalisedText CaptionOf(SceneObject row) => row.At("Caption")!.Get<LocalisedText>()!;

    private void AddVolume(SceneObject row, ObservableFloat volume)
    {
        var percent = row.AddLabel("Percent", Percent(), TextStyle.Counter.At(1, 0.5f).OneLine(), Control(100));
        var slider = row.AddSlider("Slider", Control(CONTROL_WIDTH - 116, right: 116));
        slider.Value = volume.Value;
        slider.OnChanged += value =>
        {
            if (++_audioSliderDividend % AUDIO_SLIDER_MODULUS == 0)
                Click();
            volume.Value = value;
            percent.Text = Percent();
        };

        string Percent() => volume.Value.ToString("P0", CultureInfo.InvariantCulture);
    }

    private void AddLanguages(SceneObject row, (LanguageId Language, string Name)[] languages)
    {
        var dropdown = AddList(row, "Choice", Control(310, right: 210), [.. languages.Select(l => l.Name)]);
        var confirm = row.AddTextButton("Confirm", "OKAY", ButtonStyle.Primary, Control(196));
        dropdown.Value = Math.Max(0, Array.FindIndex(languages, l => l.Language == localisationProvider.Language));
        confirm.Interactable = false;
        dropdown.OnChanged += index =>
        {
            Click();
            confirm.Interactable = languages[index].Language != localisationProvider.Language;
        };
        confirm.OnClicked += () =>
        {
            audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic");
            localisationProvider.UpdateCurrentLanguage(languages[dropdown.Value].Language, CancellationToken.None).Forget();
            localisationProvider.LoadDLCLanguageStrings();
            sceneController.CloseMenuAsync().Forget();
        };
    }

    private void AddHaptics(SceneObject row)
    {
        AddSwitch(row, hapticFeedbackController.HapticsEnabled, isOn =>
        {
            hapticFeedbackController.SetHapticsEnabled(isOn, saveImmediately: false);
            ShowState();
        });
        ShowState();

        void ShowState() => CaptionOf(row).SetTextExplicit(
            localisationProvider.GetString(
                "HAPTIC_FEEDBACK_VALUE", localisationProvider.GetString(hapticFeedbackController.HapticsEnabled ? "On" : "Off")));
    }

    private void AddReminder(SceneObject row, NotificationType type) =>
        AddSwitch(row, userData.EnabledNotificationTypes.HasFlag(type), isOn =>
    {
        userData.EnabledNotificationTypes = isOn ? userData.EnabledNotificationTypes | type : userData.EnabledNotificationTypes & ~type;
        userData.SaveState();
    });

    private void AddSwitch(SceneObject row, bool isOn, Action<bool> change)
    {
        var toggle = row.AddToggle("Switch", Control(0, 0));
        toggle.IsChecked = isOn;
        toggle.OnChanged += _ => Click();
        toggle.OnChanged += change;
    }

    private void AddQuietHours(SceneObject row)
    {
        string[] hours = [.. Enumerable.Range(0, 24).Select(hour => new TimeOnly(hour, 0).ToString("h tt", device.Culture))];
        Add("From", right: 270, notificationController.DoNotDisturbStartHour, notificationController.SetDoNotDisturbStartHour);
        Add("Until", right: 0, notificationController.DoNotDisturbEndHour, notificationController.SetDoNotDisturbEndHour);
        ShowSummary();

        void Add(string name, float right, int hour, Action<int, bool> set)
        {
            var dropdown = AddList(row, name, Control(250, right: right), hours);
            dropdown.Value = hour;
            dropdown.OnChanged += chosen =>
            {
                Click();
                set(chosen, false);
                ShowSummary();
            };
        }

        void ShowSummary() => CaptionOf(row).SetTextExplicit(localisationProvider.GetString(
            "DO_NOT_DISTURB_SUMMARY", hours[notificationController.DoNotDisturbStartHour],
            hours[notificationController.DoNotDisturbEndHour]));
    }

    private void Click() => audioController.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
}
