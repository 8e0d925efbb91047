using Google.Protobuf;

namespace Tovan.StateSync;

/// <summary>Presents one model. It is no component: the view manager drives it, and updates may reach it before <see cref="OnStart"/>.</summary>
public class BaseView<Data, Pb> : IBaseView
    where Data : BaseObject<Data, Pb>
    where Pb : class, IMessage
{
    public bool IsRemoved;
    public bool IsStart;

    protected Data? bindDataObject;

    public bool Shows(IBaseObject data) => bindDataObject is null || ReferenceEquals(bindDataObject, data);

    /// <summary>Binds the view to its model and shows the model's present contents.</summary>
    public virtual void OnInit(Data? data)
    {
        if (data is null)
        {
            return;
        }

        bindDataObject = data;
        data.AddUpdateEvent(OnDataUpdate);
        data.AddUpdateImmediatelyEvent(OnDataUpdateImmediately);
        OnDataUpdate(data);
        OnDataUpdateImmediately(data);
    }

    public bool CheckStart()
    {
        if (IsStart)
        {
            return false;
        }

        IsStart = true;
        return true;
    }

    public virtual void OnStart()
    {
    }

    public virtual void OnUpdate(float dt)
    {
    }

    public virtual void OnFixedUpdate(float dt)
    {
    }

    public virtual void OnLateUpdate(float dt)
    {
    }

    /// <summary>Drops all handlers of the model, those of other subscribers too: the model is gone.</summary>
    public virtual void OnRemove()
    {
        IsRemoved = true;
        bindDataObject?.Clear();
    }

    public virtual void OnGameStateChange(int lastState, int curState, long stateEndTimestamp)
    {
    }

    /// <summary>The model reports its changes, once per check.</summary>
    protected virtual void OnDataUpdate(Data data)
    {
    }

    /// <summary>The model has just been loaded.</summary>
    protected virtual void OnDataUpdateImmediately(Data data)
    {
    }
}
