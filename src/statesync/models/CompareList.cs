/*
 * Compares each incoming list with the one before it by element id and keeps a matching set of
 * models. SetDatas changes the models at once and only collects what was created, removed or
 * reloaded; Check later announces that and empties the collections. Several SetDatas calls may
 * therefore precede one Check, and a model created and dropped in between is announced as both.
 * Setup must come first, because the default id getter throws.
 */
using Google.Protobuf;

namespace Tovan.StateSync;

/// <summary>Keeps one model per element of a server list: new ids make models, missing ones drop them, the rest load again.</summary>
public sealed class CompareList<Data, Pb>
    where Data : class, IBaseObject, new()
    where Pb : class, IMessage
{
    private readonly Dictionary<int, Data> _originDatas = [];
    private readonly OrderedSet<int> _currentDataIds = new();
    /// <summary>
    /// Between calls this holds the ids of the last list; during SetDatas, ids found again are
    /// struck out, so what is left has gone missing.
    /// </summary>
    private readonly OrderedSet<int> _toRemoveDataIds = new();
    private readonly OrderedSet<Data> _createdDatas = new();
    private readonly OrderedSet<Data> _removedDatas = new();
    private readonly OrderedSet<Data> _updatedDatas = new();

    private Action<Data>? _onNewData;
    private Action<Data>? _onDataCreated;
    private Action<Data>? _onDataRemoved;
    private Func<Pb, int> _getPbId = static _ => throw new InvalidOperationException("Setup must name the id of an element first.");
    private bool _dirty;

    /// <summary>The current models by id: the map itself, no copy.</summary>
    public Dictionary<int, Data> OriginDatas => _originDatas;

    public void Setup(Func<Pb, int> getId, Action<Data>? create, Action<Data>? remove)
    {
        _getPbId = getId;
        _onDataCreated = create;
        _onDataRemoved = remove;
    }

    /// <summary>Called inside <see cref="SetDatas"/> for each new model, loaded already.</summary>
    public void AddOnNewData(Action<Data> newData) => _onNewData += newData;

    /// <summary>Takes the complete current list; true when a model was created.</summary>
    public bool SetDatas(IReadOnlyList<Pb> pbDataList)
    {
        _dirty = true;
        bool created = false;
        for (int i = 0; i < pbDataList.Count; i++)
        {
            Pb message = pbDataList[i];
            int id = _getPbId(message);
            // Collected apart from the removal set, which is still needed for the previous list
            // until the loop ends.
            _currentDataIds.Add(id);
            if (_originDatas.TryGetValue(id, out Data? model))
            {
                // An id repeated within one list also lands here the second time, so it loads the
                // same model again instead of adding a duplicate key.
                model.From(message);
                _updatedDatas.Add(model);
                _toRemoveDataIds.Remove(id);
            }
            else
            {
                model = new Data();
                model.From(message);
                _originDatas.Add(id, model);
                _createdDatas.Add(model);
                _onNewData?.Invoke(model);
                created = true;
            }
        }

        // With ids 1, 2 before and 2, 3 now, model 2 is reloaded, 3 is created, and only 1 is left
        // here to be removed.
        foreach (int id in _toRemoveDataIds)
        {
            if (_originDatas.Remove(id, out Data? gone))
            {
                _removedDatas.Add(gone);
            }
        }

        _toRemoveDataIds.Clear();
        // The current ids become the candidates for removal in the next call.
        foreach (int id in _currentDataIds)
        {
            _toRemoveDataIds.Add(id);
        }

        _currentDataIds.Clear();
        return created;
    }

    /// <summary>Announces creations, then removals, then lets the models that loaded again report their fields.</summary>
    public bool Check()
    {
        if (!_dirty)
        {
            return false;
        }

        _dirty = false;
        if (_onDataCreated is not null)
        {
            foreach (Data model in _createdDatas)
            {
                _onDataCreated(model);
            }
        }

        if (_onDataRemoved is not null)
        {
            foreach (Data model in _removedDatas)
            {
                _onDataRemoved(model);
            }
        }

        // Models that were only created are not checked here; the create callback is their
        // announcement.
        foreach (Data model in _updatedDatas)
        {
            model.Check();
        }

        _createdDatas.Clear();
        _removedDatas.Clear();
        _updatedDatas.Clear();
        return true;
    }

    /// <summary>
    /// Checks every current model, even when no list has arrived since the last Check, and leaves
    /// the pending announcements as they are.
    /// </summary>
    public void CheckOrigin()
    {
        foreach (Data model in _originDatas.Values)
        {
            model.Check();
        }
    }

    /// <summary>
    /// Drops models and pending announcements without calling the remove callback. The delegates
    /// stay, so the next list simply creates all its models anew.
    /// </summary>
    public void Clear()
    {
        _originDatas.Clear();
        _createdDatas.Clear();
        _removedDatas.Clear();
        _updatedDatas.Clear();
        _toRemoveDataIds.Clear();
        _currentDataIds.Clear();
    }
}
