using QaviFramework;
using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem;

namespace Qavi;

/// <summary>The word that opens a room.</summary>
public partial class RoomEnterPanel : IQaviOpen<int>
{
    private int _roomId;

    public GameTask<bool> OnOpen(int roomId)
    {
        _roomId = roomId;
        return GameTask.FromResult(true);
    }

    protected override GameTask<bool> OnOpen(ParamVo param) => OnOpen(param.Get<int>());

    protected override void Initialize() => InputPassword.Submitted.Add(_ => OnEventOnConfirmAction());

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction()
    {
        if (_roomId != 0)
        {
            RoomRules.Connection?.RequestJoinRoom(_roomId, false, InputPassword.Value, (isIn, _) =>
            {
                if (isIn)
                {
                    Close();
                }
            });
        }
    }
}
