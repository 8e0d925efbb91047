namespace Tovan.LocalServer;

/// <summary>Who sent an HTTP call.</summary>
internal sealed class HttpCall(RequestForm form, Account? caller, int program)
{
    /// <summary>Only for operations that players ask for before they sign in is there none.</summary>
    public Account Caller => caller ?? throw new InvalidOperationException("This operation has no signed-in caller.");

    public int Uid => Caller.Profile.UserBaseInfo.Uid;

    /// <summary>The calling process, for operations that sign somebody in.</summary>
    public int Program => program;

    public string DeviceId => form["device_id"];

    /// <summary>In the caller's language; else in the first that there is.</summary>
    public string Say(Dictionary<string, string> texts) => texts.GetValueOrDefault(form["lang"]) ?? texts.Values.FirstOrDefault("");
}
