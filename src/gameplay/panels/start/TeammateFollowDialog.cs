using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A team mate asks to be followed. Who says nothing for ten seconds agrees.</summary>
public partial class TeammateFollowDialog
{
    private const int Seconds = 10;

    private int senderUid;
    private CancellationTokenSource? cts;

    /// <summary>Of a dialog that shows already.</summary>
    public void Set(int fromUid)
    {
        senderUid = fromUid;
        TextDialog.Value = Words.Of("TeammateFollowDialog.cs_1", DataUtils.GetPlayer(fromUid)?.Nickname ?? fromUid.ToString());
        StopCounting();
        cts = new CancellationTokenSource();
        Count(cts.Token).Forget();
    }

    /// <summary>Who follows the sender by the list beside the map has answered.</summary>
    public void OnFollowing()
    {
        if (ActiveSelf && senderUid == DataUtils.MyData?.BornFollowTarget.Value && cts is not null)
        {
            Answer(senderUid);
        }
    }

    protected override void Initialize()
    {
        BtnAccept.Clicked.Add(() => Answer(senderUid));
        BtnReject.Clicked.Add(() => Answer(0));
    }

    protected override void OnDisable() => StopCounting();

    private async GameTask Count(CancellationToken token)
    {
        TovanText label = BtnAccept.SceneObject.GetComponentInChildren<TovanText>()!;
        for (int seconds = Seconds; seconds > 0; seconds--)
        {
            label.Value = Words.Of("TeammateFollowDialog.cs_2", seconds);
            await GameTask.Delay(1, token);
        }

        label.Value = Words.Of("TeammateFollowDialog.cs_2", 0);
        Answer(senderUid);
    }

    /// <param name="target">0 says no.</param>
    private void Answer(int target)
    {
        // The player has spoken: a late reply must not let the silence speak for him.
        StopCounting();
        GameLogicConnection.Inst?.RequestSetFollow(target, true, () => SetActive(false), error =>
        {
            SetActive(false);
            Tip.Show(RichText.Escape(error));
        });
    }

    private void StopCounting()
    {
        cts?.Cancel();
        cts?.Dispose();
        cts = null;
    }
}
