/*
 * Sends the device's manufacturer and lets the server find the account: the reply goes to
 * TakeAccount with its session, user info and address, a failure to LoginFail.
 */
using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Plays at once: the account belongs to this installation.</summary>
public sealed class LoginTourist : LoginBase
{
    public override void Login()
    {
        base.Login();
        UserDataManager.Inst.ReqLoginGuest(
            new LoginGuestCs { Manufacturer = Device.Manufacturer },
            reply => TakeAccount(reply.Sid, reply.IsNew, reply.UserInfo, reply.GameCenterAddr),
            (_, _, _) => LoginFail());
    }
}
