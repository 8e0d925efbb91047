using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>X shows a number in the browser; it is typed in here.</summary>
public partial class LoginTwitterPanel
{
    private static LoginTwitter? House => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!.GetLogin(LoginType.Twitter) as LoginTwitter;

    protected override void Start()
    {
        FullScreenWeb.SceneObject.SetActive(false);
        if (House is { } house)
        {
            App.OpenAddress(house.AuthorizationAddress);
        }
    }

    protected override void OnEventOnBtnCloseClickAction()
    {
        ThinkingDataImp.TrackLoginProgress("getToken", "twitter", false, "User Cancel");
        House?.Logout();
        Close();
    }

    protected override void OnEventOnBtnBindTwitterClickAction()
    {
        if (PinInputField.Value.Trim() is not { Length: > 0 } pin)
        {
            return;
        }

        if (House is { } house)
        {
            house.GenerateAccessToken(pin);
        }
        else
        {
            Close();
        }
    }
}
