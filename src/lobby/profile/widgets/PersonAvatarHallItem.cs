using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The player's own card in the hall: it leads to the whole profile.</summary>
public sealed class PersonAvatarHallItem : PersonAvatarBaseItem
{
    public override void OnOpenUserInfoPanel() => GamingPeripheralSystem.Instance.EnterState<UserInfoModule, int>(Kernel.Inst.Account!.Uid);
}
