using Qavi;
using QaviFramework;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A team mate asks to be followed. Who sees that for ten seconds and says nothing agrees.</summary>
public partial class TeammateFollowDialog
{
    private const int Seconds = 10;

    private TovanText _label = null!;
    private int senderUid;
    private double _left;
    private int _shown;

    /// <summary>Once: the player has said yes or no, or silence has for him.</summary>
    public Action? Answered { get; set; }

    /// <summary>Of a dialog that shows already.</summary>
    public void Set(int fromUid)
    {
        senderUid = fromUid;
        TextDialog.Value = Texts.Of("TeammateFollowDialog.cs_1", DataUtils.GetPlayer(fromUid)?.Nickname ?? fromUid.ToString());
        _left = Seconds;
        ShowLeft();
    }

    /// <summary>Who follows the sender by the list beside the map has answered.</summary>
    public void OnFollowing()
    {
        if (ActiveSelf && senderUid == DataUtils.MyData?.BornFollowTarget.Value && _left > 0)
        {
            Answer(senderUid);
        }
    }

    protected override void Initialize()
    {
        _label = BtnAccept.SceneObject.GetComponentInChildren<TovanText>(includeInactive: true)!;
        BtnAccept.Clicked.Add(() => Answer(senderUid));
        BtnReject.Clicked.Add(() => Answer(0));
    }

    /// <summary>Only while he can answer: not behind the cars, nor while the map is closed.</summary>
    protected override void OnUpdate(float dt)
    {
        if (_left <= 0 || PanelMgr.Inst.ActiveSelf(MatchScreens.GameSelectCarPanel))
        {
            return;
        }

        _left = Math.Max(0, _left - dt);
        ShowLeft();
        if (_left <= 0)
        {
            Answer(senderUid);
        }
    }

    private void ShowLeft()
    {
        int seconds = (int)Math.Ceiling(_left);
        if (seconds != _shown)
        {
            _shown = seconds;
            _label.Value = Texts.Of("TeammateFollowDialog.cs_2", seconds);
        }
    }

    /// <param name="target">0 says no.</param>
    private void Answer(int target)
    {
        // The player has spoken: a late reply must not let the silence speak for him.
        _left = 0;
        GameLogicConnection.Inst?.RequestSetFollow(target, true, End, error =>
        {
            End();
            Tip.Show(Texts.Of(error));
        });
    }

    private void End()
    {
        SetActive(false);
        Answered?.Invoke();
        Answered = null;
    }
}
