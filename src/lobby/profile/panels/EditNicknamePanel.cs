using Qavi;
using Tovan.Account;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A new name.</summary>
public partial class EditNicknamePanel
{
    private const int Male = 1;

    private CommonInputBox _commonInputBox = null!;
    private bool _isSending;
    private long _shownWait = long.MinValue;

    private static UserInfoModule Profile => GamingPeripheralSystem.Instance.GetModule<UserInfoModule>()!;

    /// <summary>Seconds until the next change; below 0 as soon as it is possible.</summary>
    private static long Wait => (Profile.NextUpdateNicknameTimestampMs / 1000) - DateTimeUtils.GetCurTimeSec();

    protected override void Initialize()
    {
        _commonInputBox = new CommonInputBox(Const.MaxNicknameSize, InputNameInputField, TxtLimit);
        InputNameInputField.Submitted.Add(_ => OnEventOnConfirmAction());
        ThinkingDataImp.TrackAppViewScreen("修改信息弹窗页");
    }

    protected override void OnUpdate(float dt)
    {
        // SPEED: the text changes once a second.
        long wait = Math.Max(-1, Wait);
        if (wait != _shownWait)
        {
            _shownWait = wait;
            TxtTip.Value = wait < 0 ? Texts.Of("EditNicknamePanel_3") : Texts.Of("EditNicknamePanel.cs_5", DateTimeUtils.ShowTimeSpanStandardText(wait));
        }
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction()
    {
        if (_isSending)
        {
            return;
        }

        string name = _commonInputBox.Text.Trim();
        string? complaint = !Nickname.IsVisible(name) ? "EditNicknamePanel.cs_1"
            : name == Profile.UserBaseInfo?.Nickname ? "EditNicknamePanel.cs_2"
            : Nickname.IsNumber(name) ? "EditNicknamePanel.cs_4"
            : Wait >= 1 ? "EditNicknamePanel.cs_3"
            : null;
        if (complaint is not null)
        {
            Tip.Show(Texts.Of(complaint));
            return;
        }

        _isSending = true;
        if (Profile.UserBaseInfo is { Gender: 0 } nobody)
        {
            Profile.CreateCharacter(Male, name, nobody.HeadImg, reply => Finish(reply.User, isNew: true), Fail);
        }
        else
        {
            Profile.RequestEditNickname(name, reply => Finish(reply.User, isNew: false), (_, _, _) => Fail());
        }
    }

    private void Fail() => _isSending = false;

    /// <summary>Names stand in the records of matches too.</summary>
    private void Finish(UserProfile? user, bool isNew)
    {
        _isSending = false;
        if (user?.UserBaseInfo is { } self)
        {
            Profile.RequestFullUserInfo(self.Uid, reply =>
            {
                if (isNew)
                {
                    Profile.SetUser(reply.User);
                }

                Profile.GameRecordList.Clear();
                Profile.GameRecordList.AddRange(reply.GameRecords);
            });
        }

        Close();
    }
}
