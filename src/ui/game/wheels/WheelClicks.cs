using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>Reports which buttons of the wheel page are used: a run of presses of one button makes one event.</summary>
internal sealed class WheelClicks(bool canTrack, ETrackSccene scene)
{
    private const int GameType = 1099;

    private (string Button, int Count) curClickEvent = (BtnNames.None, 0);

    public void Add(string button)
    {
        if (button == BtnNames.None)
        {
            return;
        }

        if (button != curClickEvent.Button)
        {
            Send();
        }

        curClickEvent = (button, curClickEvent.Count + 1);
    }

    public void Send()
    {
        if (curClickEvent.Button != BtnNames.None && canTrack)
        {
            Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new Dictionary<string, object?>
            {
                ["game_type"] = GameType,
                ["scene"] = scene switch { ETrackSccene.Garage => "车库系统", ETrackSccene.FreeRoam => "自由模式中", _ => "未知场景(未在代码中注册)" },
                ["screen_name"] = "轮胎调教页",
                ["btn_name"] = curClickEvent.Button,
                ["acc_num"] = curClickEvent.Count,
            });
        }

        curClickEvent = (BtnNames.None, 0);
    }
}
