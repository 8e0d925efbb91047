using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>Tells the second measuring service of sign-ins, once it has found all it needs.</summary>
public sealed class AppMetricsImp
{
    public bool IsOK => AppMetricsEntry.IsOK;

    public void TrackLogin()
    {
        if (IsOK)
        {
            AppMetrics.Track(AppMetrics.Login);
        }
    }

    public void TrackRegister(string loginType)
    {
        if (IsOK)
        {
            AppMetrics.Track(AppMetrics.SignUp, new KeyValuePair<string, string>(AppMetrics.Method, loginType));
        }
    }
}
