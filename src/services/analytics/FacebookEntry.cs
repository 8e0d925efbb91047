/*
 * Starts the social kit unless it is already initialized and reports the app's activation once it
 * is ready; TrackAppStart called before that sends nothing.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>Wakes the social network's kit.</summary>
public sealed class FacebookEntry
{
    public void Init()
    {
        if (!SocialApp.IsInitialized)
        {
            Start().Forget();
        }
    }

    public void TrackAppStart()
    {
        if (SocialApp.IsInitialized)
        {
            SocialApp.Track("fb_mobile_activate_app");
        }
    }

    private async GameTask Start()
    {
        await SocialApp.Initialize();
        TrackAppStart();
    }
}
