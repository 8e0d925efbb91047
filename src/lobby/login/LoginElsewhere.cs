using Qavi;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A sign-in with the account of another house, which this build cannot reach. The player is told so, and stays at the door.</summary>
public sealed class LoginElsewhere : LoginBase
{
    public override void Login()
    {
        Tip.Show(Texts.Of("LoginElsewhere.cs_1"));
        LoginFail();
    }
}
