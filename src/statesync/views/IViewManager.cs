namespace Tovan.StateSync;

/// <summary>Keeps one view per announced model.</summary>
public interface IViewManager
{
    void CreateViewByDataObject(int dataType, IBaseObject data, int id);

    void RemoveViewByDataObject(int dataType, IBaseObject data, int id);

    void SetDataManager(IDataManager dm);

    void SetSelfUid(int uid);

    void OnGameStateChange(int lastState, int curState, long stateEndTimestamp);

    void OnInit();

    void Start();

    void OnUpdate(float dt);

    void OnFixedUpdate(float dt);

    void OnLateUpdate(float dt);

    void OnDestroy();
}
