namespace Quillon.Keystrand.Managers.Analytics;

public static class AnalyticsConstants
{
    public const string SinkPostfix = "Sink";
    public const string SourcePostfix = "Source";
    public const string ProgressionPreFix = "ProgressionEvent";
    public const string ProgressionBeginPostFix = "Begin";
    public const string ProgressionCompletePostFix = "Complete";
    public const string TutorialEvent = "Tutorial";
    public const string ScoreEvent = "Score";
    public const string MilestoneEvent = "Milestone";

    public static class EventName
    {
        public const string HCSink = "HC" + SinkPostfix;
        public const string HCSource = "HC" + SourcePostfix;
        public const string ProgressionEventTutorial = ProgressionPreFix + TutorialEvent;
    }
}

/// <summary>Events with parameters that always come first.</summary>
public static class AnalyticsExtensions
{
    public static void LogEvent(this AnalyticsManager manager, string eventName, string purpose, params EventParameter[] data) =>
        manager.LogEvent(eventName, [new("Purpose", purpose), .. data]);

    public static void LogEvent(
        this AnalyticsManager manager, string eventName, int amount, string purpose, params EventParameter[] data) =>
        manager.LogEvent(eventName, [new("Amount", amount), new("Purpose", purpose), .. data]);

    public static void LogEvent(
        this AnalyticsManager manager, string eventName, string eventNumber, string eventState, params EventParameter[] data) =>
        manager.LogEvent(eventName, [new("EventNumber", eventNumber), new("EventState", eventState), .. data]);

    public static void LogEventHCSink(this AnalyticsManager manager, int amountSpent, string purpose, params EventParameter[] data) =>
        manager.LogEvent(AnalyticsConstants.EventName.HCSink, amountSpent, purpose, data);

    public static void LogEventHCSource(this AnalyticsManager manager, int amountReceived, string purpose, params EventParameter[] data) =>
        manager.LogEvent(AnalyticsConstants.EventName.HCSource, amountReceived, purpose, data);

    public static void LogTutorialEvent(
        this AnalyticsManager manager, string eventName, string tutorialID, string tutorialState, params EventParameter[] data) =>
        manager.LogEvent(eventName, [new("TutorialID", tutorialID), new("TutorialState", tutorialState), .. data]);

    public static void LogEventTutorialBegin(this AnalyticsManager manager, string tutorialNumber, params EventParameter[] data) =>
        manager.LogTutorialEvent(
            AnalyticsConstants.EventName.ProgressionEventTutorial, tutorialNumber, AnalyticsConstants.ProgressionBeginPostFix, data);

    public static void LogEventTutorialComplete(this AnalyticsManager manager, string tutorialNumber, params EventParameter[] data) =>
        manager.LogTutorialEvent(
            AnalyticsConstants.EventName.ProgressionEventTutorial, tutorialNumber, AnalyticsConstants.ProgressionCompletePostFix, data);

    public static void LogMiniEventEvent(
        this AnalyticsManager manager, string eventName, string eventID, string narrativeVariant, EventParameter[]? extraData = null) =>
        manager.LogEvent(eventName, [new("eventID", eventID), new("narrativeVariant", narrativeVariant), .. extraData ?? []]);
}
