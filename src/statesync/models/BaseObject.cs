using Google.Protobuf;
using Tovan.Core.Pool;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>The observable mirror of one protobuf message.</summary>
/// <remarks>
/// Immediate handlers hear of every load, inside it. Deferred ones hear once per <see cref="Check"/>, after the changed fields have told
/// their own. Members of derived models need field initialisers: <see cref="Init"/> and <see cref="LogicInit"/> run before their constructors.
/// </remarks>
public abstract class BaseObject<Data, Pb> : IBaseObject
    where Data : BaseObject<Data, Pb>
    where Pb : class, IMessage
{
    protected const int DEFAULT_DATA_ID = -1;

    protected bool _dirty;
    protected bool _isInit;

    private readonly HandlerSet<Data> _onDataUpdated = new();
    private readonly HandlerSet<Data> _onDataUpdateImmediately = new();
    private readonly List<ICheckData> _checkDataList = [];

    protected BaseObject()
    {
        _dataId = DEFAULT_DATA_ID;
        Init();
        LogicInit();
    }

    protected int _dataId { get; set; }

    public static implicit operator bool(BaseObject<Data, Pb>? model) => model is not null;

    public bool IsInit() => _isInit;

    public int GetDataID() => _dataId;

    public void From(IMessage? data)
    {
        if (data is not Pb message)
        {
            return;
        }

        BeforeFromPb(message);
        FromPb(message);
        AfterFromPb(message);
    }

    public IMessage? GetPb() => GetSendPb();

    /// <summary>The message to send for this model; models that upload their state build it.</summary>
    public virtual Pb? GetSendPb() => null;

    public virtual bool Check()
    {
        if (!_dirty)
        {
            return false;
        }

        _dirty = false;
        for (int i = 0; i < _checkDataList.Count; i++)
        {
            _checkDataList[i].Check();
        }

        TriggerUpdateEvent();
        return true;
    }

    public void AddUpdateEvent(Action<Data> handler) => _onDataUpdated.Add(handler);

    public void RemoveUpdateEvent(Action<Data> handler) => _onDataUpdated.Remove(handler);

    public void AddUpdateImmediatelyEvent(Action<Data> handler) => _onDataUpdateImmediately.Add(handler);

    public void RemoveUpdateImmediatelyEvent(Action<Data> handler) => _onDataUpdateImmediately.Remove(handler);

    /// <summary>Drops the handlers of all subscribers; the data stays.</summary>
    public virtual void Clear()
    {
        _onDataUpdated.Clear();
        _onDataUpdateImmediately.Clear();
    }

    /// <summary>Makes nested models and collections.</summary>
    protected virtual void Init()
    {
    }

    /// <summary>Registers the fields that <see cref="Check"/> asks.</summary>
    protected virtual void LogicInit()
    {
    }

    protected void MarkFieldListener<T>(ICheckData<T> field) where T : struct => _checkDataList.Add(field);

    /// <summary>Whether this model stands for the message, when lists are matched.</summary>
    protected virtual bool ModelEquals(Pb message) => false;

    protected void Updated()
    {
        _dirty = true;
        _isInit = true;
        TriggerUpdateImmediatelyEvent();
    }

    protected virtual void BeforeFromPb(Pb message)
    {
    }

    protected virtual void FromPb(Pb message) => Updated();

    protected virtual void AfterFromPb(Pb message)
    {
    }

    protected virtual void TriggerUpdateEvent() => _onDataUpdated.Invoke((Data)this);

    protected virtual void TriggerUpdateImmediatelyEvent() => _onDataUpdateImmediately.Invoke((Data)this);

    /// <summary>Gives the target the members of the source, as a set: what stays keeps its place, order and repeats are not copied.</summary>
    protected virtual void CopyList<T>(IList<T> to, IList<T> from)
    {
        // SPEED: most loads change no list.
        if (AreSame(to, from))
        {
            return;
        }

        using PooledObject<List<T>> additionsHandle = FastListPool<T>.Get(out List<T> additions);
        using PooledObject<List<T>> removalsHandle = FastListPool<T>.Get(out List<T> removals);
        for (int i = 0; i < from.Count; i++)
        {
            if (!Holds(to, from[i]))
            {
                additions.Add(from[i]);
            }
        }

        for (int i = 0; i < to.Count; i++)
        {
            if (!Holds(from, to[i]))
            {
                removals.Add(to[i]);
            }
        }

        foreach (T item in removals)
        {
            to.Remove(item);
        }

        foreach (T item in additions)
        {
            to.Add(item);
        }
    }

    /// <summary>Gives the target the source's members in their order, repeats included; only places that differ are written.</summary>
    /// <remarks>It shrinks last: when one member leaves, whoever listens never finds another one missing.</remarks>
    protected static void CopyExactly<T>(IList<T> to, IList<T> from)
    {
        for (int i = 0; i < from.Count; i++)
        {
            if (i == to.Count)
            {
                to.Add(from[i]);
            }
            else if (!EqualityComparer<T>.Default.Equals(to[i], from[i]))
            {
                to[i] = from[i];
            }
        }

        while (to.Count > from.Count)
        {
            to.RemoveAt(to.Count - 1);
        }
    }

    /// <summary>Copies by position into a list whose length never changes once it is filled.</summary>
    protected void CopyImmutableSizeList<T>(IList<T> to, IList<T> from)
    {
        if (to.Count == 0)
        {
            CopyExactly(to, from);
            return;
        }

        if (to.Count != from.Count)
        {
            Log.Error("尝试复制通过CopyImmutableSizeList复制长度不一致的List");
            return;
        }

        for (int i = 0; i < from.Count; i++)
        {
            if (!EqualityComparer<T>.Default.Equals(to[i], from[i]))
            {
                to[i] = from[i];
            }
        }
    }

    /// <summary>Writes every present key, whether its value changed or not.</summary>
    protected void CopyDict<K, T>(IDictionary<K, T> to, IDictionary<K, T> from) where K : notnull
    {
        using PooledObject<List<KeyValuePair<K, T>>> additionsHandle = FastListPool<KeyValuePair<K, T>>.Get(out List<KeyValuePair<K, T>> additions);
        using PooledObject<List<KeyValuePair<K, T>>> removalsHandle = FastListPool<KeyValuePair<K, T>>.Get(out List<KeyValuePair<K, T>> removals);
        foreach (KeyValuePair<K, T> pair in from)
        {
            if (to.ContainsKey(pair.Key))
            {
                to[pair.Key] = pair.Value;
            }
            else
            {
                additions.Add(pair);
            }
        }

        foreach (KeyValuePair<K, T> pair in to)
        {
            if (!from.ContainsKey(pair.Key))
            {
                removals.Add(pair);
            }
        }

        foreach (KeyValuePair<K, T> pair in removals)
        {
            to.Remove(pair.Key);
        }

        foreach (KeyValuePair<K, T> pair in additions)
        {
            to.Add(pair.Key, pair.Value);
        }
    }

    /// <summary>Keeps a list of models in step with a list of messages; <see cref="ModelEquals"/> tells which belongs to which.</summary>
    protected void CopyModelList<T, PB>(IList<T> to, IList<PB> from)
        where T : BaseObject<T, PB>, new()
        where PB : class, IMessage
    {
        if (to.Count == 0 && from.Count == 0)
        {
            return;
        }

        using PooledObject<List<T>> additionsHandle = FastListPool<T>.Get(out List<T> additions);
        using PooledObject<List<T>> removalsHandle = FastListPool<T>.Get(out List<T> removals);
        for (int i = 0; i < from.Count; i++)
        {
            if (ModelFor(to, from[i]) is { } model)
            {
                model.From(from[i]);
            }
            else
            {
                additions.Add(MakeModel<T, PB>(from[i]));
            }
        }

        for (int i = 0; i < to.Count; i++)
        {
            if (!StandsForAny(to[i], from))
            {
                removals.Add(to[i]);
            }
        }

        foreach (T model in removals)
        {
            to.Remove(model);
        }

        foreach (T model in additions)
        {
            to.Add(model);
        }
    }

    /// <summary>The same for maps, matched by key.</summary>
    protected void CopyModelDict<K, T, PB>(IDictionary<K, T> to, IDictionary<K, PB> from)
        where K : notnull
        where T : BaseObject<T, PB>, new()
        where PB : class, IMessage
    {
        if (to.Count == 0 && from.Count == 0)
        {
            return;
        }

        using PooledObject<List<KeyValuePair<K, T>>> additionsHandle = FastListPool<KeyValuePair<K, T>>.Get(out List<KeyValuePair<K, T>> additions);
        using PooledObject<List<KeyValuePair<K, T>>> removalsHandle = FastListPool<KeyValuePair<K, T>>.Get(out List<KeyValuePair<K, T>> removals);
        foreach (KeyValuePair<K, PB> pair in from)
        {
            if (to.TryGetValue(pair.Key, out T? model))
            {
                model.From(pair.Value);
            }
            else
            {
                additions.Add(new KeyValuePair<K, T>(pair.Key, MakeModel<T, PB>(pair.Value)));
            }
        }

        foreach (KeyValuePair<K, T> pair in to)
        {
            if (!from.ContainsKey(pair.Key))
            {
                removals.Add(pair);
            }
        }

        foreach (KeyValuePair<K, T> pair in removals)
        {
            to.Remove(pair.Key);
        }

        foreach (KeyValuePair<K, T> pair in additions)
        {
            to.Add(pair.Key, pair.Value);
        }
    }

    private static bool Holds<T>(IList<T> list, T wanted)
    {
        for (int i = 0; i < list.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(list[i], wanted))
            {
                return true;
            }
        }

        return false;
    }

    private static T? ModelFor<T, PB>(IList<T> models, PB message) where T : BaseObject<T, PB> where PB : class, IMessage
    {
        for (int i = 0; i < models.Count; i++)
        {
            if (models[i].ModelEquals(message))
            {
                return models[i];
            }
        }

        return null;
    }

    private static bool StandsForAny<T, PB>(T model, IList<PB> messages) where T : BaseObject<T, PB> where PB : class, IMessage
    {
        for (int i = 0; i < messages.Count; i++)
        {
            if (model.ModelEquals(messages[i]))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Always a new one: views may still hold a model that has left its list, and a used one keeps what its next message does not name.</summary>
    private static T MakeModel<T, PB>(PB message) where T : BaseObject<T, PB>, new() where PB : class, IMessage
    {
        T model = new();
        model.From(message);
        return model;
    }

    private static bool AreSame<T>(IList<T> to, IList<T> from)
    {
        if (to.Count != from.Count)
        {
            return false;
        }

        for (int i = 0; i < from.Count; i++)
        {
            if (!EqualityComparer<T>.Default.Equals(to[i], from[i]))
            {
                return false;
            }
        }

        return true;
    }
}
