using System.Globalization;
using Qavi;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A new face: one of the game's, or a picture of the player's own.</summary>
public partial class AvatarSelectPanel
{
    /// <summary>Faces of the game, the present one first.</summary>
    private readonly List<int> showList = [];

    private string _curHeadImg = "";
    private Sprite? _uploadedSprite;
    private Sprite? _customSprite;
    private Texture? _customTexture;
    private bool _isSending;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static UserInfoModule Profile => Lobby.GetModule<UserInfoModule>()!;

    private static string Present => Profile.UserBaseInfo?.HeadImg ?? "";

    /// <summary>Cells before the faces of the game.</summary>
    private int OwnPictures => _uploadedSprite is null ? 1 : 2;

    protected override void Initialize() => TxtTip.Value = Texts.Of("AvatarSelectPanel.cs_3", DateTimeUtils.ShowTimeSpanToBriefText(Const.UpdateHeadImgCDSec));

    protected override GameTask<bool> OnOpen()
    {
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppViewScreen", new() { ["game_type"] = GamingPeripheralSystem.LobbyGameType, ["screen_name"] = "更换头像页" });
        _curHeadImg = Present;
        showList.AddRange(Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.AvatarTable.DataList
            .Select(static row => row.Id)
            .OrderBy(static id => id.ToString(CultureInfo.InvariantCulture) != Present)
            .ThenBy(static id => id));
        if (Present.Contains(Const.CustomAvatarCode, StringComparison.Ordinal))
        {
            _uploadedSprite = Profile.GetCachedAvatar(Kernel.Inst.Account!.Uid);
        }

        GridLoopView.Init(showList.Count + OwnPictures, UpdateAllGridItem);
        return base.OnOpen();
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnSubmitAction()
    {
        if (_curHeadImg == Present)
        {
            Close();
        }
        else if (Lobby.GetModule<LoginModule>()!.IsUploadingAvatar)
        {
            Tip.Show(Texts.Of("AvatarSelectPanel.cs_1"));
        }
        else if (!_isSending)
        {
            _isSending = true;
            string headImg = UIUtils.InitHeadImg(_curHeadImg);
            Texture? picture = _curHeadImg == SelectAvatarItem.NewPicture ? _customTexture : null;
            Profile.RequestFetchHeadImgSignedUrl(
                headImg,
                reply =>
                {
                    Profile.UpdateHeadIcon(headImg, picture, reply.PutUrl, reply.GetUrl, null);
                    Close();
                },
                (_, _, _) => _isSending = false);
        }
    }

    private ListRow? UpdateAllGridItem(RecycledGrid grid, int index, int row, int column)
    {
        if (index >= showList.Count + OwnPictures)
        {
            return null;
        }

        ListRow cell = grid.NewRow("AvatarItem");
        SelectAvatarItem item = (SelectAvatarItem)(cell.UserObject ??= new SelectAvatarItem(cell.Rect));
        item.SetOnClick(index == 0 && _customSprite is null ? OnClickAddSelectAvatarItem : OnClickSelectAvatarItem);
        if (index >= OwnPictures)
        {
            item.UpdateData(Kernel.Inst.Account!.Uid, showList[index - OwnPictures].ToString(CultureInfo.InvariantCulture));
        }
        else if (index == 1)
        {
            item.UpdateData(Present, _uploadedSprite);
        }
        else if (_customSprite is null)
        {
            item.UpdateAdd();
        }
        else
        {
            item.UpdateData(SelectAvatarItem.NewPicture, _customSprite);
        }

        item.ShowState(_curHeadImg);
        return cell;
    }

    private void OnClickSelectAvatarItem(SelectAvatarItem item)
    {
        _curHeadImg = item.HeadImg;
        GridLoopView.Redraw();
    }

    private void OnClickAddSelectAvatarItem(SelectAvatarItem item)
    {
        long waitMs = Profile.NextUpdateHeadImgTimestampMs - TimeUtil.GetServerTimestamp();
        if (waitMs > 0)
        {
            Tip.Show(Texts.Of("AvatarSelectPanel.cs_2", DateTimeUtils.ShowTimeSpanSecToCompleteText(waitMs)));
            return;
        }

        UIUtils.PickImageFromGallery(
            picture =>
            {
                _customTexture = picture;
                _customSprite = UIUtils.ConvertTextureToSprite(picture);
                _curHeadImg = SelectAvatarItem.NewPicture;
                GridLoopView.Redraw();
            },
            DestroyToken);
    }
}
