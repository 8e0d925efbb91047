using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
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
    private InputField _nickname = null!;
    private int _genderType;
    private int _avatarType;
    private bool _isBusy;

    private static LoginModule LoginModule => GamingPeripheralSystem.Instance.GetModule<LoginModule>()!;

    protected override void Initialize()
    {
        _nickname = TsfNicknameInputBox.GetComponent<InputField>()!;
        _nickname.CharacterLimit = LongestNickname;
        _nickname.SetSilently("");
        Transform limit = _nickname.Transform.Find("TextArea/TxtLimit")!;
        _nickname.Changed.Add(text => limit.GetComponent<Text>()!.Value = $"({text.Length}/{LongestNickname})");

        foreach (Transform gender in GridLayoutGroup.Transform.CopyChildren())
        {
            SelectItem item = new(gender, _genderItems.Count + 1);
            item.SetOnClick(chosen => Choose(_genderItems, chosen, ref _genderType));
            _genderItems.Add(item);
        }

        _genderItems[0].Button.Click();

        SceneObject template = AvatarList.GetChild(0).SceneObject;
        int count = Core.Core.Inst.GetModule<IGameplayConfig>()!.Tables.AvatarTable.DataList.Count;
        for (int id = 1; id <= count; id++)
        {
            SceneObject entry = SceneObject.Instantiate(template, AvatarList);
            entry.SetActive(true);
            SelectItem item = new(entry.Transform, id);
            item.Show(GamingPeripheralSystem.Instance.GetConfigAvatar(id));
            item.SetOnClick(chosen => Choose(_avatarItems, chosen, ref _avatarType));
            _avatarItems.Add(item);
        }

        _avatarItems[Random.Shared.Next(count)].Button.Click();
        FillInNickname();
    }

    protected override void OnEventOnBtnCloseClickAction()
    {
        // Whoever turns back here can sign in again, perhaps as somebody else.
        LoginModule.GetLogin(LoginModule.Type)?.Logout();
        Close();
    }

    protected override void OnEventOnClickRandomNicknameAction()
    {
        Core.Core.Inst.GetModule<ISdk>()?.TrackEvent("AppClick", new() { ["screen_name"] = "创建游戏账户页", ["btn_name"] = "随机", ["game_type"] = GamingPeripheralSystem.LobbyGameType });
        LoginModule.FetchRandomNickname(SetNickname);
    }

    protected override void OnEventOnBtnNextClickAction()
    {
        ThinkingDataImp.TrackAppClick("登录页", "guest", "游客登录二次弹窗");
        string name = _nickname.Value;
        string? complaint = name.Length == 0 ? "LoginCharacterCreationPanel.cs_1"
            : _genderType == 0 ? "LoginCharacterCreationPanel.cs_2"
            : double.TryParse(name, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.InvariantCulture, out _) ? "EditNicknamePanel.cs_4"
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
        string headImg = _avatarType.ToString(CultureInfo.InvariantCulture);
        GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!.RequestFetchHeadImgSignedUrl(
            headImg,
            reply => LoginModule.CreateCharacter(_genderType, name, headImg, reply.PutUrl, null, Finish, Free),
            (_, _, _) => Free());
    }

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
        if (!DestroyToken.IsCancellationRequested && _nickname.Value == "")
        {
            SetNickname(name);
        }
    });

    private void SetNickname(string name)
    {
        if (!DestroyToken.IsCancellationRequested)
        {
            _nickname.Value = name.Length > LongestNickname ? name[..LongestNickname] : name;
        }
    }
}
