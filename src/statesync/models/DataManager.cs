using Google.Protobuf;

namespace Tovan.StateSync;

/// <summary>Turns replicated messages into models, announces those that need a view, and every change of the game's state.</summary>
public class DataManager<TGameInfoType> : IDataManager
{
    public long GameStartTimestamp;

    /// <summary>Data type, model, id.</summary>
    protected Action<int, IBaseObject, int>? CreateObjectEvent;

    protected Action<int, IBaseObject, int>? RemoveObjectEvent;

    /// <summary>Last state, new state, end time in milliseconds.</summary>
    protected Action<int, int, long>? OnStateChangeEvent;

    public int SelfUid { get; private set; }

    /// <summary>True while the message being applied is a full snapshot.</summary>
    public bool IsFull { get; set; }

    public int lastGameState { get; set; } = -1;

    public int currentGameState { get; set; } = -1;

    public long stateEndTimestamp { get; set; }

    public long stateStartTimestamp { get; set; }

    public virtual void OnInit()
    {
    }

    public virtual void OnStart()
    {
    }

    public virtual void OnDestroy()
    {
        lastGameState = -1;
        currentGameState = -1;
        CreateObjectEvent = null;
        RemoveObjectEvent = null;
        OnStateChangeEvent = null;
    }

    public virtual bool CheckDataUpdate() => false;

    public virtual void CheckNotifyEvent()
    {
    }

    public virtual void UpdateGameInfo(TGameInfoType gameInfo)
    {
    }

    public void BindCreateDataObjectEvent(Action<int, IBaseObject, int>? handler) => CreateObjectEvent = handler;

    public void BindRemoveDataObjectEvent(Action<int, IBaseObject, int>? handler) => RemoveObjectEvent = handler;

    public void BindOnGameStateChangeEvent(Action<int, int, long>? handler) => OnStateChangeEvent = handler;

    public void SetSelfUid(int uid) => SelfUid = uid;

    /// <summary>A new end time alone is announced too, with equal states.</summary>
    protected void UpdateGameState(int newState, long endTimestamp)
    {
        if (newState == currentGameState && endTimestamp == stateEndTimestamp)
        {
            return;
        }

        lastGameState = currentGameState;
        currentGameState = newState;
        stateEndTimestamp = endTimestamp;
        OnStateChangeEvent?.Invoke(lastGameState, newState, endTimestamp);
    }

    /// <summary>Loads a single model, which is made when absent and announced once.</summary>
    protected Data? UpdateObject<Data, Pb>(int dataType, Data? data, Pb? pbData, bool needView)
        where Data : BaseObject<Data, Pb>, new()
        where Pb : class, IMessage
    {
        if (pbData is null)
        {
            return data;
        }

        data ??= new Data();
        bool isNew = !data.IsInit();
        data.From(pbData);
        if (isNew && needView)
        {
            CreateObjectEvent?.Invoke(dataType, data, data.GetDataID());
        }

        return data;
    }

    protected void UpdateDatas<Data, Pb>(CompareList<Data, Pb> compareList, IReadOnlyList<Pb> pbDataList)
        where Data : class, IBaseObject, new()
        where Pb : class, IMessage => compareList.SetDatas(pbDataList);
}
