using Tovan.Engine;
using VantorraV2.Http.PeripheralSystem.User;
using VantorraV2.User;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Signs a developer in as any account. Servers refuse it to everybody else.</summary>
public sealed class LoginUid : LoginBase
{
    public override void Login()
    {
        base.Login();
        UserDataManager.Inst.ReqLoginDebug(
            new LoginDebugCs { Uid = Uid, Manufacturer = Device.Manufacturer },
            reply => TakeAccount(reply.Sid, reply.IsNew, reply.UserInfo, reply.GameCenterAddr),
            (_, _, _) => LoginFail());
    }
}
