using System.Text.Json;
using Tovan.Engine;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

// What players tell each other through the server, which doesn't read it.
public partial class DataManager
{
    public virtual void UpdateOpaqueAction(PushOpaqueAction push)
    {
        if (Read<OpaqueActionModel>(push.Action) is not { } action)
        {
            return;
        }

        Kernel.Event.Invoke(new PushOpaqueActionEvent(action));
        OnOpaqueAction(action);
    }

    protected virtual void OnOpaqueAction(OpaqueActionModel action)
    {
        switch (action.DataType)
        {
            case OpaqueActionModel.DuelArrival when Read<OpaqueActionModel.DuelInfo>(action.Json) is { } arrival:
                foreach (PKMatchInfoModelData duel in duelInfos.OriginDatas.Values)
                {
                    if (duel.ContainsPid(arrival.Pid))
                    {
                        duel.OnPlayerArrived?.Invoke(arrival.Pid);
                    }
                }

                break;
            case OpaqueActionModel.FinalArrival when Read<OpaqueActionModel.FinalDuel>(action.Json) is { } arrival:
                finalDuelData?.OnPlayerArrived?.Invoke(arrival.Pid);
                break;
            case DataType.QuickMessage when Read<OpaqueActionModel.QuickMessage>(action.Json) is { } message:
                if (MyData is not null && message.Team == MyData.Team)
                {
                    Kernel.Event.Invoke(
                        GameplayEvent.SHOW_QUICK_MESSAGE,
                        message.Uid == MyData.Uid,
                        (message.Team, message.Index, message.Uid, (QuickMessageId)message.MessageId, message.Extra ?? ""));
                }

                break;
        }
    }

    /// <summary>Null for what is no such text: anybody can send anything.</summary>
    protected static T? Read<T>(string? text) where T : class
    {
        try
        {
            return text is null ? null : Json.Read<T>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
