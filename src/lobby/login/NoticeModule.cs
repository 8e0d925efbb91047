using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What the game has to tell everybody who comes in.</summary>
public sealed class NoticeModule : BaseSubModule
{
    private const string LastShownKey = "LastAutoShowNoticeID";

    /// <summary>Null before the first answer.</summary>
    public FetchNoticeSc? LastFetchNoticeSc { get; private set; }

    /// <summary>The last one that opened by itself on this machine.</summary>
    public int LastAutoShowNoticeID
    {
        get => Kernel.LocalSave.GetInt(LastShownKey, 0);
        set => Kernel.LocalSave.SetInt(LastShownKey, value);
    }

    public override string GetModuleName() => nameof(NoticeModule);

    /// <summary>Calls back also without an answer: nobody may wait at the door for a notice.</summary>
    public void ReqAllNotice(Action<NoticeModule>? callback) =>
        HomeDataManager.Inst.ReqFetchNotice(
            new FetchNoticeCs { LastNoticeId = LastFetchNoticeSc?.Id ?? LastAutoShowNoticeID },
            reply =>
            {
                LastFetchNoticeSc = reply;
                callback?.Invoke(this);
            },
            (_, _, _) => callback?.Invoke(this));
}
