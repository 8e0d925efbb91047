using Qavi;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Where one writes, and the button that sends it.</summary>
public class SendTextBoxBaseItem : UIItem
{
    private static readonly Colour s_ready = Colour.Parse("#070706");

    private Image ImgSendBg = null!;
    private TovanText TxtSendBtn = null!;
    private Action<string>? _action;

    public CommonInputBox CommonInputBox { get; private set; } = null!;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        BindSendBox(new SendBoxParts(transform));
    }

    /// <param name="action">Gets the text, which then leaves the box.</param>
    public void SetOnClick(Action<string> action) => _action = action;

    /// <summary>It could not be sent. What has been written since then counts more.</summary>
    public void GiveBack(string text)
    {
        if (CommonInputBox.Text.Length == 0)
        {
            CommonInputBox.SetText(text);
        }
    }

    /// <summary>Who opens the chat writes at once.</summary>
    public void BeginEdit()
    {
        if (CommonInputBox.InputField.SceneObject.ActiveInHierarchy)
        {
            CommonInputBox.InputField.BeginEdit();
        }
    }

    public virtual void OnClickSendBtn()
    {
        if (string.IsNullOrWhiteSpace(CommonInputBox.Text))
        {
            Tip.Show(Texts.Of("ChatPanel.cs_11"));
            return;
        }

        _action?.Invoke(CommonInputBox.Text);
        CommonInputBox.SetText("");
    }

    /// <param name="remaincd">Seconds until the next line can be sent.</param>
    public void UpdateSendCD(int remaincd)
    {
        bool isReady = remaincd < 1;
        ImgSendBg.Sprite = UIUtils.GetChatSendBtnImg(isReady);
        TxtSendBtn.Colour = isReady ? s_ready : Colour.White;
        TxtSendBtn.Value = isReady ? Texts.Of("ChatPanel.cs_12") : $"{remaincd}s";
    }

    protected void BindSendBox(SendBoxParts parts)
    {
        parts.BtnSend.Clicked.Add(OnClickSendBtn);
        ImgSendBg = parts.BtnSend.GetComponent<Image>()!;
        TxtSendBtn = parts.SendText;
        CommonInputBox = new CommonInputBox(Const.MaxSendMsgLength, parts.CommonInputBox, parts.TxtLimit);

        // Who writes does not reach for the mouse.
        CommonInputBox.InputField.Submitted.Add(_ => OnClickSendBtn());
    }
}
