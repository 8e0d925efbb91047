/*
 * Collects gender, avatar and nickname for a new account and creates the character. Initialize
 * builds two rows of SelectItems and clicks one in each, so the click handlers set _genderType and
 * _avatarType from the start. Next checks the input, asks UserInfoModule for an upload address and
 * hands everything to LoginModule.CreateCharacter; Finish then closes the panel and goes to the
 * hall, while Free allows another press after a failure. Answers to nickname requests may come
 * after the panel is gone, so they test DestroyToken first.
 */
using System.Globalization;
using System.Numerics;
using Tovan.Account;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Sdk;
using Tip = Qavi.Tip;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A new player becomes somebody: a face, a name, and into the hall.</summary>
public partial class LoginCharacterCreationPanel
{
    private const int LongestNickname = 16;

    private readonly List<SelectItem> _genderItems = [];
    private readonly List<SelectItem> _avatarItems = [];
    private int _genderType;
    /// <summary>
    /// A configured avatar's id, from 1 up, or 0 for the player's own picture.
    /// </summary>
    private int _avatarType;
    private SelectItem _customAvatar = null!;
    private Texture? _customTexture;
    /// <summary>
    /// True from an accepted press of Next until Free; Finish leaves it set, since the panel
    /// closes.
    /// </summary>
    private bool _isBusy;

    private static LoginModule LoginModule => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!;

    protected override void Initialize()
    {
        TsfNicknameInputBox.SetSilently("");
        _ = new CommonInputBox(LongestNickname, TsfNicknameInputBox, TxtLimit);

        foreach (Transform gender in GridLayoutGroup.Transform.CopyChildren())
        {
            // The count before the add, plus one: the first gender gets 1 and the second 2, which
            // keeps 0 for none chosen.
            SelectItem item = new(gender, _genderItems.Count + 1);
            item.SetOnClick(chosen => Choose(_genderItems, chosen, ref _genderType));
            _genderItems.Add(item);
        }

        // A click rather than an assignment, so that Choose sets value and mark together; it has
        // to come after the loop, when handlers and list are complete.
        _genderItems[0].Button.Click();

        SceneObject template = AvatarList.GetChild(0).SceneObject;
        int count = Kernel.Inst.GetModule<IGameplayConfig>()!.Tables.AvatarTable.DataList.Count;
        for (int id = 1; id <= count; id++)
        {
            SceneObject entry = SceneObject.Instantiate(template, AvatarList);
            entry.SetActive(true);
            SelectItem item = new(entry.Transform, id);
            item.Show(GamingPeripheralSystem.Instance.GetConfigAvatar(id));
            item.SetOnClick(chosen => Choose(_avatarItems, chosen, ref _avatarType));
            _avatarItems.Add(item);
        }

        _customAvatar = new SelectItem(BtnCustom, 0);
        _customAvatar.SetOnClick(chosen => Choose(_avatarItems, chosen, ref _avatarType));
        // Picked before _customAvatar joins the list, so the draw is among the configured avatars;
        // clicked after it has joined, so Choose clears the mark of that one too.
        SelectItem preselected = _avatarItems[RandomSource.Shared.Range(0, count)];
        _avatarItems.Add(_customAvatar);
        preselected.Button.Click();
        ScrollToTargetNode(preselected.Rect).Forget();
        FillInNickname();
    }

    protected override void OnEventOnBtnAddCustomClickAction() => UIUtils.PickImageFromGallery(
        picture =>
        {
            _customTexture = picture;
            _customAvatar.Show(UIUtils.ConvertTextureToSprite(picture));
            BtnCustom.SetActive(true);
            // Selects the new picture at once, through the same handler as the other avatars.
            _customAvatar.Button.Click();
        },
        DestroyToken);

    protected override void OnEventOnDeleteAction()
    {
        // Chooses the first configured avatar before the custom button disappears, so that
        // _avatarType does not stay 0 with nothing visible marked.
        _avatarItems[0].Button.Click();
        BtnCustom.SetActive(false);
    }

    /// <summary>Whoever turns back here can sign in again, perhaps as somebody else.</summary>
    internal static void TurnBack()
    {
        // GetLogin may give null, and then there is nothing to sign out of; the panel closes
        // either way.
        LoginModule.GetLogin(LoginModule.Type)?.Logout();
        Kernel.Inst.UI!.ClosePanel(PanelName.LoginCharacterCreationPanel);
    }

    protected override void OnEventOnBtnCloseClickAction() => TurnBack();

    protected override void OnEventOnClickRandomNicknameAction()
    {
        Kernel.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new() { ["screen_name"] = "创建游戏账户页", ["btn_name"] = "随机", ["game_type"] = GamingPeripheralSystem.LobbyGameType });
        // Replaces whatever is in the box, unlike FillInNickname, which respects typed text.
        LoginModule.FetchRandomNickname(SetNickname);
    }

    protected override void OnEventOnBtnNextClickAction()
    {
        ThinkingDataImp.TrackAppClick("登录页", "guest", "游客登录二次弹窗");
        string name = TsfNicknameInputBox.Value.Trim();
        // The first failing test gives the message: visibility, then gender, then a name that is a
        // number. The name is trimmed before these tests, and in that form it is sent.
        string? complaint = !Nickname.IsVisible(name) ? "LoginCharacterCreationPanel.cs_1"
            : _genderType == 0 ? "LoginCharacterCreationPanel.cs_2"
            : Nickname.IsNumber(name) ? "EditNicknamePanel.cs_4"
            : null;
        if (complaint is not null)
        {
            Tip.Show(Texts.Of(complaint));
            return;
        }

        // A second press would make the character twice.
        if (_isBusy)
        {
            return;
        }

        _isBusy = true;
        string headImg = UIUtils.InitHeadImg(_avatarType.ToString(CultureInfo.InvariantCulture));
        // A picture that was loaded and then passed over for another avatar yields null here, so
        // it is not handed on for upload.
        Texture? picture = _avatarType == _customAvatar.Type ? _customTexture : null;
        UserInfoModule profile = GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!;
        // Comes before the character is made, because CreateCharacter needs the PutUrl of the
        // reply. This request and that call both lead to Free when they fail.
        profile.RequestFetchHeadImgSignedUrl(
            headImg,
            reply =>
            {
                if (picture is not null)
                {
                    // The player sees it at once, long before it is at the server.
                    profile.AvatarCache.InitCharacterPut(Kernel.Inst.Account!.Uid, headImg, UIUtils.ConvertTextureToSprite(picture));
                }

                LoginModule.CreateCharacter(_genderType, name, headImg, reply.PutUrl, picture, Finish, Free);
            },
            (_, _, _) => Free());
    }

    /// <summary>Once the row knows how long it is.</summary>
    private async GameTask ScrollToTargetNode(RectTransform childRect)
    {
        await GameTask.Frames(2, DestroyToken);
        // The avatar's offset as a share of the row: 600 in a row 2400 wide gives 0.25. The clamp
        // keeps the result between 0 and 1.
        ScrollView.NormalisedPosition = new Vector2(Math.Clamp(childRect.AnchoredPosition.X / AvatarList.Rect.Width, 0, 1), 0);
    }

    /// <summary>
    /// Taking the value by ref lets one method serve genders and avatars. Items are compared by
    /// reference and the others are unmarked in the same pass, so a single mark remains.
    /// </summary>
    private static void Choose(List<SelectItem> items, SelectItem chosen, ref int value)
    {
        value = chosen.Type;
        foreach (SelectItem item in items)
        {
            item.Mark(item == chosen);
        }
    }

    private void Free() => _isBusy = false;

    private void Finish()
    {
        Close();
        LoginModule.GotoHall();
    }

    /// <summary>What the player has typed meanwhile stays.</summary>
    private void FillInNickname() => LoginModule.FetchRandomNickname(name =>
    {
        if (!DestroyToken.IsCancellationRequested && TsfNicknameInputBox.Value == "")
        {
            SetNickname(name);
        }
    });

    private void SetNickname(string name)
    {
        if (!DestroyToken.IsCancellationRequested)
        {
            // A fetched name of 20 characters loses its last 4; one of 16 stays whole.
            TsfNicknameInputBox.Value = name.Length > LongestNickname ? name[..LongestNickname] : name;
        }
    }
}
