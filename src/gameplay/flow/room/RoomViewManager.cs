using Tovan.StateSync;

namespace Tovan.Vantorra.GamePlay.Room;

/// <summary>Rooms have no views: the lobby's screens read their data.</summary>
public sealed class RoomViewManager : StateSync.ViewManager
{
    protected override IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data) => null;
}
