using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Vantorra.Logic.GamingPeripheralSystem;

/// <summary>Makes a picture a player's face; a press opens that player's card.</summary>
public sealed class ImgAvatar : Component, IPointerClick
{
    private UserBaseInfo? _info;

    public void Set(UserBaseInfo info, bool clickable)
    {
        _info = info;
        Image picture = GetComponent<Image>()!;
        picture.Sprite = Tovan.Vantorra.GamingPeripheralSystem.UIUtils.GetUserCachedAvatar(info.Uid);
        picture.CatchesHits = clickable;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_info is { } player)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.UserInformationSimplePanel, player.Uid);
        }
    }
}
