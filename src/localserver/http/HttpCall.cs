namespace Tovan.LocalServer;

/// <summary>Who sent an HTTP call.</summary>
internal sealed class HttpCall(RequestForm form, Account? caller)
{
    /// <summary>Only for operations that players ask for before they sign in is there none.</summary>
    public Account Caller => caller ?? throw new InvalidOperationException("This operation has no signed-in caller.");

    public int Uid => Caller.Profile.UserBaseInfo.Uid;

    public string DeviceId => form["device_id"];
}
