using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.Room;

// Who waits together can talk.
public sealed partial class GameRoomController
{
    /// <summary>The voice room of a team, or of the whole room: always the room's number and two more characters.</summary>
    public static string CombineRoomIdAndTeamId(int roomId, string? teamId) => teamId?.Length switch
    {
        null or 0 => $"{roomId}00",
        1 => $"{roomId}0{teamId}",
        _ => $"{roomId}{teamId}",
    };

    public void UpdateVoiceState(int roomId, int playerCount)
    {
        if (Kernel.Inst.GetModule<IVoiceManager>() is not { } voice)
        {
            return;
        }

        if (playerCount <= 1)
        {
            voice.ExitRoom(null);
            return;
        }

        Model.PlayerInfoModelData? self = DataManager.GetPlayerData(OwnUid);
        string id = CombineRoomIdAndTeamId(roomId, self?.Team);
        if (voice.IsInRoom() && voice.GetRoomId() == id)
        {
            return;
        }

        if (self is not null)
        {
            voice.SetStateKeyString(DataManager.currentGameState, DataManager.RoomInfo!.GameMode, DataManager.TeamMemberCount(self.Team) > 1);
        }

        voice.EnterRoom(OwnUid.ToString(), id, isSingleMode: false, null);
    }
}
