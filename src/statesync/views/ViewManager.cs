using Tovan.Core;
using Tovan.CoreDefines.Consts;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>Makes, starts, updates and removes the views of a match; before its scene is ready, announced models are only remembered.</summary>
public abstract class ViewManager : IViewManager
{
    protected bool isStart;
    protected bool canSyncViews;
    protected Dictionary<int, Dictionary<int, IBaseObject>> toSyncObjects = [];
    protected Dictionary<int, Dictionary<int, IBaseView>> viewLists = [];
    protected IDataManager? _dataManager;
    protected int _selfUid;

    private readonly List<IBaseView> _toStartViews = [];
    private readonly List<IBaseView> _toStateChangeViews = [];
    private int _lastGameState;
    private int _currentGameState;
    private long _stateEndTimestamp;

    public void CreateViewByDataObject(int dataType, IBaseObject data, int id)
    {
        if (!canSyncViews)
        {
            MapOf(toSyncObjects, dataType)[id] = data;
            return;
        }

        Dictionary<int, IBaseView> views = MapOf(viewLists, dataType);
        if (views.Remove(id, out IBaseView? old))
        {
            Forget(old);
            old.OnRemove();
        }

        if (CreateViewAndInitByType(dataType, data) is { } view)
        {
            views[id] = view;
            _toStartViews.Add(view);
            _toStateChangeViews.Add(view);
        }
    }

    public void RemoveViewByDataObject(int dataType, IBaseObject data, int id)
    {
        // Who has gone may be back already: then another model has his number, and is announced first.
        if (toSyncObjects.TryGetValue(dataType, out Dictionary<int, IBaseObject>? held) && held.GetValueOrDefault(id) == data)
        {
            held.Remove(id);
        }

        if (!viewLists.TryGetValue(dataType, out Dictionary<int, IBaseView>? views) || !views.TryGetValue(id, out IBaseView? view) || !view.Shows(data))
        {
            return;
        }

        DestroyViewAndClearByType(dataType, data, view);
        Forget(view);
        view.OnRemove();
        views.Remove(id);
        if (IsPlayerType(dataType))
        {
            RemoveSavedTeammate(id);
        }
    }

    public void SetDataManager(IDataManager dm) => _dataManager = dm;

    public void SetSelfUid(int uid) => _selfUid = uid;

    /// <summary>Every view hears of it on the next frame, with the latest values by then.</summary>
    public void OnGameStateChange(int lastState, int curState, long stateEndTimestamp)
    {
        _lastGameState = lastState;
        _currentGameState = curState;
        _stateEndTimestamp = stateEndTimestamp;
        _toStateChangeViews.Clear();
        foreach (Dictionary<int, IBaseView> views in viewLists.Values)
        {
            _toStateChangeViews.AddRange(views.Values);
        }
    }

    public void SetCanSyncView(bool enable)
    {
        if (enable == canSyncViews)
        {
            return;
        }

        canSyncViews = enable;
        if (!enable)
        {
            return;
        }

        Dictionary<int, Dictionary<int, IBaseObject>> held = toSyncObjects;
        toSyncObjects = [];
        foreach ((int dataType, Dictionary<int, IBaseObject> objects) in held)
        {
            foreach ((int id, IBaseObject data) in objects)
            {
                CreateViewByDataObject(dataType, data, id);
            }
        }

        _dataManager?.CheckDataUpdate();
    }

    public virtual void OnInit()
    {
        toSyncObjects = [];
        viewLists = [];
        _toStartViews.Clear();
        _toStateChangeViews.Clear();
    }

    public virtual void Start() => isStart = true;

    public virtual void OnUpdate(float dt)
    {
        if (!canSyncViews || !isStart)
        {
            return;
        }

        // Each leaves its list before it is called: if one fails, the rest get their turn on the next frame.
        // So do those that a view brings along while it starts, since only the present ones are counted.
        int starting = _toStartViews.Count;
        int telling = _toStateChangeViews.Count;
        for (; starting > 0 && TakeFirst(_toStartViews) is { } view; starting--)
        {
            if (view.CheckStart())
            {
                view.OnStart();
            }
        }

        for (; telling > 0 && TakeFirst(_toStateChangeViews) is { } view; telling--)
        {
            view.OnGameStateChange(_lastGameState, _currentGameState, _stateEndTimestamp);
        }

        if (_dataManager is not null)
        {
            _dataManager.CheckDataUpdate();
            _dataManager.CheckNotifyEvent();
        }

        foreach (Dictionary<int, IBaseView> views in viewLists.Values)
        {
            foreach (IBaseView view in views.Values)
            {
                view.OnUpdate(dt);
            }
        }
    }

    public virtual void OnFixedUpdate(float dt)
    {
        if (!canSyncViews || !isStart)
        {
            return;
        }

        foreach (Dictionary<int, IBaseView> views in viewLists.Values)
        {
            foreach (IBaseView view in views.Values)
            {
                view.OnFixedUpdate(dt);
            }
        }
    }

    public virtual void OnLateUpdate(float dt)
    {
        if (!canSyncViews || !isStart)
        {
            return;
        }

        foreach (Dictionary<int, IBaseView> views in viewLists.Values)
        {
            foreach (IBaseView view in views.Values)
            {
                view.OnLateUpdate(dt);
            }
        }
    }

    public virtual void OnDestroy()
    {
        RemoveAll();
        isStart = false;
        canSyncViews = false;
    }

    public void RemoveAll()
    {
        foreach (Dictionary<int, IBaseView> views in viewLists.Values)
        {
            foreach (IBaseView view in views.Values)
            {
                Guard.Run(view, static view => view.OnRemove());
            }
        }

        viewLists = [];
        _toStartViews.Clear();
        _toStateChangeViews.Clear();
    }

    /// <summary>The view of a data type, bound to its model; null for types that have none.</summary>
    protected abstract IBaseView? CreateViewAndInitByType(int dataType, IBaseObject data);

    /// <summary>Releases what a view holds before it is removed.</summary>
    protected virtual void DestroyViewAndClearByType(int dataType, IBaseObject data, IBaseView view)
    {
    }

    /// <summary>Whether the ids of this data type are uids: only then does a removal strike a saved teammate.</summary>
    protected virtual bool IsPlayerType(int dataType) => false;

    private static Dictionary<int, T> MapOf<T>(Dictionary<int, Dictionary<int, T>> maps, int dataType)
    {
        if (!maps.TryGetValue(dataType, out Dictionary<int, T>? map))
        {
            maps[dataType] = map = [];
        }

        return map;
    }

    private static void RemoveSavedTeammate(int uid)
    {
        ILocalSave save = Kernel.LocalSave;
        string text = save.GetString(LocalSaveConst.TeamInfoKey, "");
        if (text.Length > 0)
        {
            save.SetString(LocalSaveConst.TeamInfoKey, TeammateText.Without(text, uid));
        }
    }

    private static IBaseView? TakeFirst(List<IBaseView> views)
    {
        if (views.Count == 0)
        {
            return null;
        }

        IBaseView first = views[0];
        views.RemoveAt(0);
        return first;
    }

    private void Forget(IBaseView view)
    {
        _toStartViews.Remove(view);
        _toStateChangeViews.Remove(view);
    }
}
