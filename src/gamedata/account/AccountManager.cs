using System.Globalization;
using System.Security.Cryptography;
using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Config;

namespace Tovan.Account;

/// <summary>Who is signed in. Only the last user id and a made device id outlive the game.</summary>
public sealed class AccountManager : BaseModule, IAccount
{
    public const string PhoneKey = "MobileDeviceID";

    private const string FolderKey = "WindowsDeviceID_";

    /// <summary>Two installs on one machine are two devices.</summary>
    public static readonly string DesktopKey = FolderKey + DataFolder.Home;

    public int Uid { get; private set; }

    public string? UidStr { get; private set; }

    public string? Sid { get; private set; }

    public string? dictinct_id { get; private set; }

    /// <summary>What <see cref="GetDeviceUniqueIdentifier"/> last read or made.</summary>
    public string LastDeviceUniqueIdentifier { get; private set; } = "";

    public override string GetModuleName() => ModuleNameConst.AccountModuleName;

    public override void OnRegister(ICore core) => core.RegisterInterface<IAccount, AccountManager>(this);

    public void SetUid(int uid)
    {
        if (uid == Uid)
        {
            return;
        }

        Uid = uid;
        UidStr = uid.ToString(CultureInfo.InvariantCulture);
        Kernel.LocalSave.SetInt(LocalSaveConst.TmpUidKey, uid);
    }

    public void SetSid(string? sid) => Sid = sid;

    public void Setdictinct_id(string? dictinct_id) => this.dictinct_id = dictinct_id;

    public string GetDeviceUniqueIdentifier()
    {
        bool isPhone = OperatingSystem.IsAndroid() || OperatingSystem.IsIOS();
        if (isPhone && !AppConfig.IsDebug)
        {
            return Device.UniqueId;
        }

        string key = isPhone ? PhoneKey : DesktopKey;
        if (LastDeviceUniqueIdentifier.Length > 0 && Kernel.LocalSave.HasKey(key))
        {
            // Every call to a server names it, and reading it leaves a line in the log.
            return LastDeviceUniqueIdentifier;
        }

        string kept = GuestFile.Read(key, FolderKey);
        LastDeviceUniqueIdentifier = Kernel.LocalSave.GetString(key, "");
        if (LastDeviceUniqueIdentifier.Length == 0)
        {
            // The id signs a guest in, so nobody may guess it.
            LastDeviceUniqueIdentifier = kept.Length > 0 ? kept : RandomNumberGenerator.GetString("0123456789", 32);
            Kernel.LocalSave.SetString(key, LastDeviceUniqueIdentifier);
        }

        if (kept != LastDeviceUniqueIdentifier)
        {
            GuestFile.Write(key, LastDeviceUniqueIdentifier);
        }

        return LastDeviceUniqueIdentifier;
    }
}
