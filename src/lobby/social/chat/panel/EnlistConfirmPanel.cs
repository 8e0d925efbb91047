using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Tells everybody that there are free seats, after one more question.</summary>
public partial class EnlistConfirmPanel
{
    private EnlistConfirmParam? _enlistConfirm;

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        _enlistConfirm = param.Get<EnlistConfirmParam>();
        if (_enlistConfirm is null)
        {
            return GameTask.FromResult(false);
        }

        TxtMethod.Value = Texts.Of("EnlistConfirmPanel.cs_1", UIUtils.GetModeName(_enlistConfirm.Mode));
        ImgMethod.Sprite = UIUtils.GetSelectModeItemIcon(_enlistConfirm.Mode);
        return base.OnOpen(param);
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction() =>
        GamingPeripheralSystem.Instance.GetModule<ChatModule>()!.SendEnlistMsg(_enlistConfirm!.Mode, (isSent, _) =>
        {
            ChatTrack.Sent("世界", "招募信息", null, ((GameMode)_enlistConfirm.Mode).ToString(), isSent);

            // Whoever has turned away by now is not called back.
            if (DestroyToken.IsCancellationRequested)
            {
                return;
            }

            Close();
            Kernel.Inst.UI!.ClosePanel(PanelName.InviteFriendPanel);
            Kernel.Inst.UI.OpenPanel(PanelName.ChatPanel);
        });
}
