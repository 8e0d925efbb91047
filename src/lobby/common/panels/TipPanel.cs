using Qavi;
using QaviFramework;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Short messages above everything, from the start to the end of the game; in a match, the news of it.</summary>
public partial class TipPanel
{
    // The newest first.
    private readonly List<TipItem> _tipList = [];
    private GameTipBanner? _banner;

    /// <summary>Moves every message to its place in the stack.</summary>
    public void UpdateList()
    {
        for (int i = 0; i < _tipList.Count; i++)
        {
            _tipList[i].Move(i);
        }
    }

    protected override void Initialize()
    {
        _banner = QaviFactory.Instantiate<GameTipBanner>(GameContent);
        ShowBanner(false);
    }

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(UIEventName.CommonTip, OnShowTip);
        this.ListenWhileEnabled(UIEventName.EnterInGameModule, () => ShowBanner(true));
        this.ListenWhileEnabled(UIEventName.ExitInGameModule, () => ShowBanner(false));
        this.ListenWhileEnabled(UIEventName.EnterGameResult, () => ShowBanner(false));

        // Who is out may watch the others, or be brought back: the match goes on.
        this.ListenWhileEnabled(EventName.SWITCH_TO_WATCH_MODE, () => ShowBanner(true));
        this.ListenWhileEnabled(EventName.SWITCH_TO_PLAYER_MODE, () => ShowBanner(true));
    }

    /// <summary>Old news are of no use either way. Who only goes from one car to another has heard nothing old.</summary>
    private void ShowBanner(bool isInMatch)
    {
        if (_banner is not null && _banner.OwnerGameObject.ActiveSelf != isInMatch)
        {
            _banner.OwnerGameObject.SetActive(isInMatch);
            _banner.ClearAllQueue();
        }
    }

    private void OnShowTip(string text)
    {
        if (string.IsNullOrEmpty(text) || QaviFactory.Instantiate<TipItem>(_banner?.OwnerGameObject.ActiveSelf == true ? RoadContent : LobbyContent) is not { } item)
        {
            return;
        }

        _tipList.Insert(0, item);
        item.ShowTip(text, () => item.Fade().OnEnd(() =>
        {
            _tipList.Remove(item);
            EngineObject.Destroy(item.OwnerGameObject);
        }));
        if (_tipList.Count > 1)
        {
            UpdateList();
        }
    }
}
