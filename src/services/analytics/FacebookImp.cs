using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>Tells the social network of new accounts, once its kit is ready; before that nothing is kept back for later.</summary>
public sealed class FacebookImp
{
    public void TrackRegister(string loginType)
    {
        if (SocialApp.IsInitialized)
        {
            SocialApp.Track("fb_mobile_complete_registration", new KeyValuePair<string, string>("fb_registration_method", loginType));
        }
    }
}
