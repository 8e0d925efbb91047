namespace Tovan.StateSync;

/// <summary>The data root of one match or room, as the match controller and the view manager drive it.</summary>
public interface IDataManager
{
    /// <summary>-1 until a state is known.</summary>
    int lastGameState { get; set; }

    int currentGameState { get; set; }

    /// <summary>Server time in milliseconds.</summary>
    long stateEndTimestamp { get; set; }

    /// <summary>Server time in milliseconds.</summary>
    long stateStartTimestamp { get; set; }

    void OnInit();

    void OnStart();

    bool CheckDataUpdate();

    void CheckNotifyEvent();

    void OnDestroy();

    void BindCreateDataObjectEvent(Action<int, IBaseObject, int>? handler);

    void BindRemoveDataObjectEvent(Action<int, IBaseObject, int>? handler);

    void BindOnGameStateChangeEvent(Action<int, int, long>? handler);

    void SetSelfUid(int uid);
}
