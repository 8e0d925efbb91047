/*
 * Builds the property lists of common screen events and sends them without letting a failure out.
 * Most event methods fill a dictionary and pass it to Send, which calls Track and then writes a
 * debug line; TrackAppViewScreen calls Track itself and logs a shorter line. Track is the place
 * where exceptions of the service are caught. No state is kept between calls.
 */
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Sdk;

/// <summary>Sends the most common events of screens. A failing service never reaches the screen that reports.</summary>
public static class ThinkingDataImp
{
    /// <summary>
    /// Sent in place of any mode type below 1.
    /// </summary>
    private const int UnknownModeType = 4;

    /// <summary>
    /// Catches every exception, since a lost event matters less than the screen that reported it.
    /// The error is logged and the caller cannot tell that the event was not sent.
    /// </summary>
    public static void Track(string eventName, Dictionary<string, object?> properties)
    {
        try
        {
            ThinkingDataEntry.Track(eventName, properties);
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
        }
    }

    /// <summary>
    /// Calls the entry directly, as do UserSet and UserSetOnce, so an exception here reaches the
    /// caller, unlike one in Track.
    /// </summary>
    public static void SetUserId(string uid) => ThinkingDataEntry.SetUserId(uid);

    public static void UserSet(Dictionary<string, object?> properties) => ThinkingDataEntry.UserSet(properties);

    public static void UserSetOnce(Dictionary<string, object?> properties) => ThinkingDataEntry.UserSetOnce(properties);

    /// <summary>The id of this install, whoever signs in.</summary>
    public static string Getdictinct_id() => Analytics.DistinctId;

    public static string GetManufacturer() => Device.Manufacturer;

    /// <summary>The service keeps names with a leading "$" for itself.</summary>
    public static string GetPropertyName(string? name) => string.IsNullOrEmpty(name) ? "" : name[0] == '$' ? name[1..] : name;

    /// <param name="source">Where the player came from; may be empty.</param>
    /// <param name="properties">Further ones, filled up here.</param>
    public static void TrackAppViewScreen(string screenName, string? source = null, Dictionary<string, object?>? properties = null)
    {
        // A dictionary handed in is written to, not copied, so the caller finds the added keys in
        // it afterwards. The game type and screen name replace values it already had under those
        // keys.
        properties ??= [];
        properties["game_type"] = Const.GameType;
        properties["screen_name"] = screenName;
        // With no source given, a "source" that the caller put into the dictionary itself stays as
        // it is.
        AddUnlessEmpty(properties, "source", source);
        Track(EventName.AppViewScreen, properties);
        Kernel.Log.Debug("打点上报 页面曝光 screenName:{0}  source:{1}", screenName, source);
    }

    public static void TrackAppClick(string screen_name, string btn_name, string? screen_sub_name = null)
    {
        Dictionary<string, object?> properties = Click(screen_name, btn_name);
        AddUnlessEmpty(properties, "screen_sub_name", screen_sub_name);
        Send(EventName.AppClick, properties);
    }

    /// <param name="modetype">Below 1 it is not known.</param>
    public static void ModeTypeTrackAppClick(string screen_name, string btn_name, int modetype)
    {
        Dictionary<string, object?> properties = Click(screen_name, btn_name);
        // For example, 0 and -1 are sent as 4, while 3 stays 3.
        properties["mode_type"] = modetype < 1 ? UnknownModeType : modetype;
        // The third argument changes only the log line; the event still goes out as AppClick, told
        // apart by its mode_type.
        Send(EventName.AppClick, properties, "ModeType AppClick");
    }

    /// <summary>
    /// Success is sent as the text "1" or "0", not as a bool, and this event carries no game_type.
    /// </summary>
    public static void TrackLoginProgress(string step, string sns_type, bool is_success, string reason) => Send("LoginProcess", new()
    {
        ["step"] = step,
        ["sns_type"] = sns_type,
        ["is_success"] = is_success ? "1" : "0",
        ["reason"] = reason,
    });

    public static void TrackGameAction(string action, int car_id, int car_level, string? source = null)
    {
        Dictionary<string, object?> properties = new()
        {
            ["action"] = action,
            ["game_type"] = Const.GameType,
            ["car_level"] = car_level,
            ["car_id"] = car_id,
        };
        AddUnlessEmpty(properties, "source", source);
        Send(EventName.GameAction, properties);
    }

    private static Dictionary<string, object?> Click(string screenName, string buttonName) => new()
    {
        ["game_type"] = Const.GameType,
        ["screen_name"] = screenName,
        ["btn_name"] = buttonName,
    };

    /// <summary>
    /// Leaves the key out altogether for null or empty text, so that reports need not tell an empty
    /// value from a missing one.
    /// </summary>
    private static void AddUnlessEmpty(Dictionary<string, object?> properties, string key, string? value)
    {
        if (!string.IsNullOrEmpty(value))
        {
            properties[key] = value;
        }
    }

    /// <summary>
    /// The debug line is written even when Track has swallowed an error, so seeing it does not
    /// prove that the event arrived.
    /// </summary>
    private static void Send(string eventName, Dictionary<string, object?> properties, string? nameInLog = null)
    {
        Track(eventName, properties);
        Kernel.Log.Debug("打点上报 " + (nameInLog ?? eventName) + " {0}", Json.Write(properties));
    }

    /// <summary>The names of events that several screens send.</summary>
    public static class EventName
    {
        /// <summary>
        /// The values come from nameof, so renaming a constant also renames the event that the
        /// service receives.
        /// </summary>
        public const string AppLogin = nameof(AppLogin);
        public const string UserGuide = nameof(UserGuide);
        public const string GameAction = nameof(GameAction);
        public const string AppViewScreen = nameof(AppViewScreen);
        public const string AppClick = nameof(AppClick);
        public const string TeamAction = nameof(TeamAction);
        public const string GameQuest = nameof(GameQuest);
        public const string AddFriend = nameof(AddFriend);
        public const string ConfirmFriend = nameof(ConfirmFriend);
        public const string VoiceDuration = nameof(VoiceDuration);
        public const string SendMsgPublic = nameof(SendMsgPublic);
        public const string HeadImgChange = nameof(HeadImgChange);
    }
}
