/*
 * Feeds a scrolling grid with pooled cells and keeps track of the chosen entries. The grid gets a
 * cell from GetObject, has it filled by ProvideData and hands it back through ReturnObject; two
 * dictionaries keyed by the cell's transform tell which screen it is and which entry it serves. A
 * click comes from the cell's own event, passes through Choose and ends in the callback. Call
 * SetOnClickInfo before SetDataRefresh, because a cell is hooked to clicks only at the moment it
 * is made.
 */
using QaviBind;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>A list of any length whose cells are screens of their own: only those on the screen exist, and they serve one entry after the other. It also keeps which entries are chosen.</summary>
/// <typeparam name="TData">What an entry is.</typeparam>
/// <typeparam name="TItemRenderer">The screen that shows it.</typeparam>
public sealed class QaviLoopScroll<TData, TItemRenderer> : ICellSource, ICellData
    where TItemRenderer : UIBase
{
    /// <summary>
    /// Filled once when a cell is made and kept while it waits in the pool, so a reused cell is
    /// still found by its transform.
    /// </summary>
    private readonly Dictionary<Transform, TItemRenderer> m_ItemTransformDic = [];
    /// <summary>
    /// The entry that each cell serves now; -1 marks a cell that went back to the pool.
    /// </summary>
    private readonly Dictionary<Transform, int> m_ItemTransformIndexDic = [];
    /// <summary>
    /// Chosen indexes, oldest first. The hash set holds the same indexes for quick lookup, so the
    /// two must change together.
    /// </summary>
    private readonly List<int> m_OnClickItemQueue = [];
    private readonly HashSet<int> m_OnClickItemHashSet = [];
    private readonly ListItemRenderer? m_ItemRenderer;
    private readonly UIBindVo m_BindVo;
    private readonly ObjCache<TItemRenderer> m_UIBasePool;
    /// <summary>
    /// Holds the count, the layout and the cells on the screen; most of the public members only
    /// pass a question on to it.
    /// </summary>
    private readonly SourcedGrid m_Owner = null!;
    private IList<TData>? m_Data;
    private string m_ItemClickEventName = "";
    private OnClickItemEvent? m_OnClickItemEvent;
    private int m_MaxClickCount = 1;
    private bool m_RepetitionCancel;

    public QaviLoopScroll(SourcedGrid owner, ListItemRenderer? itemRenderer)
    {
        m_UIBasePool = new ObjCache<TItemRenderer>(OnCreateItemRenderer);
        if (UIBindHelper.GetBindVoByType<TItemRenderer>() is not { } vo)
        {
            return;
        }

        m_BindVo = vo;
        m_ItemRenderer = itemRenderer;
        m_Owner = owner;
        owner.Source = this;
        owner.Data = this;
        InitCacheParent();

        // What the layout shows there is only an example.
        for (int i = 0; i < Content.ChildCount; i++)
        {
            EngineObject.Destroy(Content.GetChild(i).SceneObject);
        }
    }

    /// <summary>Fills a cell.</summary>
    public delegate void ListItemRenderer(int index, TData data, TItemRenderer item, bool select);

    /// <summary>An entry was clicked, or is no longer chosen. The cell is none when it is off the screen.</summary>
    public delegate void OnClickItemEvent(int index, TData data, TItemRenderer? item, bool select);

    public int TotalCount => m_Owner.TotalCount;

    public RectTransform Content => m_Owner.Content;

    public RectTransform? CacheRect => m_Owner.CacheRect;

    /// <summary>Cells in a line.</summary>
    public int ContentConstraintCount => m_Owner.CellsPerLine;

    public float ContentSpacing => m_Owner.Spacing;

    /// <summary>
    /// Rounds up, so a line that is cut at its start is not counted as the first: with 3 cells a
    /// line, first index 6 gives (6 + 2) / 3 = 2 and index 7 gives 3.
    /// </summary>
    public int StartLine => (FirstShown + ContentConstraintCount - 1) / ContentConstraintCount;

    /// <summary>
    /// Rounds up, so a part of a line counts as a whole one: 7 cells at 3 a line are (7 + 2) / 3 =
    /// 3 lines.
    /// </summary>
    public int CurrentLines => (m_Owner.ShownCount + ContentConstraintCount - 1) / ContentConstraintCount;

    public int TotalLines => m_Owner.LineCount;

    /// <summary>
    /// One past the last line, and not beyond the list: start 2 with 3 lines gives 5, or 4 when
    /// there are only 4 lines.
    /// </summary>
    public int EndLine => Math.Min(StartLine + CurrentLines, TotalLines);

    private int FirstShown => m_Owner.ShownCount > 0 ? m_Owner.ShownAt(0).Index : 0;

    /// <summary>The list is kept, not copied: tell the view when it changes.</summary>
    public void SetDataRefresh(IList<TData> data)
    {
        // Set before the grid is refreshed, because ProvideData reads it. Choices are kept by
        // index, not by entry: index 3 stays chosen even if another entry stands there now.
        m_Data = data;
        // Indexes past the new end leave both collections without a click event; GetSelectData
        // would otherwise read outside the list.
        m_OnClickItemQueue.RemoveAll(index => index >= data.Count);
        m_OnClickItemHashSet.RemoveWhere(index => index >= data.Count);
        m_Owner.TotalCount = data.Count;
        m_Owner.RefreshCells();
    }

    /// <summary>What is on the screen.</summary>
    public List<TData> GetShowData()
    {
        List<TData> shown = [];
        for (int i = 0; i < m_Owner.ShownCount; i++)
        {
            // A cell whose index lies outside the data is passed over, so the result can be
            // shorter than the number of cells shown.
            if (TryGetData(m_Owner.ShownAt(i).Index, out TData data))
            {
                shown.Add(data);
            }
        }

        return shown;
    }

    /// <summary>-1 while the cell waits.</summary>
    public int GetItemIndex(TItemRenderer item) => m_ItemTransformIndexDic.GetValueOrDefault(item.OwnerRectTransform, -1);

    /// <summary>None for what is off the screen.</summary>
    public TItemRenderer? GetItemByIndex(int index) => m_Owner.ShownByIndex(index) is { } row ? m_ItemTransformDic.GetValueOrDefault(row.Rect) : null;

    /// <summary>Lets entries be chosen by a click. Once, before the first data.</summary>
    /// <param name="itemClickEventName">The event of the cell that counts as a click.</param>
    /// <param name="onClickItemEvent">Hears of each click.</param>
    public QaviLoopScroll<TData, TItemRenderer> SetOnClickInfo(string itemClickEventName, OnClickItemEvent? onClickItemEvent)
    {
        // The first rule that is broken gives the message. A second call is refused and leaves the
        // earlier settings as they were.
        string? problem = m_OnClickItemEvent is not null ? "OnClick 相关只能初始化一次 且不能修改"
            : string.IsNullOrEmpty(itemClickEventName) ? "必须有事件名称"
            : onClickItemEvent is null ? "必须有点击事件"
            : null;
        if (problem is not null)
        {
            Log.Error(problem);
            return this;
        }

        // At least 1, so that Choose finds an oldest entry to drop whenever the limit is reached.
        // The limit and the cancel rule are copied here; later changes on the grid do not reach
        // this list.
        m_MaxClickCount = Math.Max(1, m_Owner.MaxClickCount);
        m_RepetitionCancel = m_Owner.RepetitionCancel;
        m_ItemClickEventName = itemClickEventName;
        m_OnClickItemEvent = onClickItemEvent;
        m_OnClickItemQueue.Clear();
        m_OnClickItemHashSet.Clear();
        return this;
    }

    /// <summary>
    /// False for a waiting cell: its index is -1, and only indexes found in the data are ever
    /// chosen.
    /// </summary>
    public bool IsSelect(TItemRenderer item) => m_OnClickItemHashSet.Contains(GetItemIndex(item));

    /// <summary>The first chosen one first.</summary>
    public List<int> GetSelectIndex() => [.. m_OnClickItemQueue];

    /// <summary>
    /// Chosen entries without a cell on the screen are left out, so this can be shorter than
    /// GetSelectIndex and its positions need not match.
    /// </summary>
    public List<TItemRenderer> GetSelectItem() => [.. m_OnClickItemQueue.Select(GetItemByIndex).OfType<TItemRenderer>()];

    /// <summary>
    /// Relies on each chosen index lying within the data. After shortening the list in place, call
    /// SetDataRefresh first, which drops the indexes past the end.
    /// </summary>
    public List<TData> GetSelectData() => [.. m_OnClickItemQueue.Select(index => m_Data![index])];

    /// <summary>
    /// Takes the choice away without raising the click event; the refresh is there to bring the
    /// cells up to date.
    /// </summary>
    public void RemoveSelectIndexRefresh(int index)
    {
        RemoveSelectIndex(index);
        RefreshCells();
    }

    public void RefillCells(int startItem = 0, bool fillViewRect = false, float contentOffset = 0) => m_Owner.RefillCells(startItem, contentOffset);

    public void RefillCellsFromEnd(int endItem = 0, bool alignStart = false) => m_Owner.RefillCellsFromEnd(endItem);

    public void RefreshCells() => m_Owner.RefreshCells();

    public void ClearCells() => m_Owner.ClearCells();

    /// <summary>The first one on the screen, and how far it is scrolled out of it.</summary>
    public int GetFirstItem(out float offset) => GetItem(0, out offset);

    /// <summary>
    /// With nothing shown the position is -1, which GetItem answers with -1 and an offset of 0.
    /// </summary>
    public int GetLastItem(out float offset) => GetItem(m_Owner.ShownCount - 1, out offset);

    public void StopMovement() => m_Owner.Scroll.StopMovement();

    /// <param name="index">Kept within the list.</param>
    /// <param name="speed">Canvas units a second.</param>
    public void ScrollToCell(int index, float speed)
    {
        // An empty list must stop here: Math.Clamp throws when its upper bound, then -1, is below
        // its lower bound.
        if (TotalCount > 0)
        {
            m_Owner.GlideAtSpeed(Math.Clamp(index, 0, TotalCount - 1), speed);
        }
    }

    /// <param name="index">Kept within the list.</param>
    /// <param name="time">Seconds.</param>
    public void ScrollToCellWithinTime(int index, float time)
    {
        if (TotalCount > 0)
        {
            m_Owner.GlideWithin(Math.Clamp(index, 0, TotalCount - 1), time);
        }
    }

    /// <summary>
    /// The index plays no part, since any waiting cell will do; ProvideData ties the cell to its
    /// entry.
    /// </summary>
    public SceneObject GetObject(int index) => m_UIBasePool.Get().OwnerGameObject;

    public void ReturnObject(Transform cell)
    {
        // A transform that was not made here is logged by Find and left where it is.
        if (Find(cell) is { } item)
        {
            m_UIBasePool.Put(item);
            // Clears the old index, so that IsSelect and a late click no longer act on the entry
            // the cell served before.
            m_ItemTransformIndexDic[cell] = -1;
            cell.SetParent(m_Owner.CacheRect, keepWorldPose: false);
        }
    }

    public void ProvideData(Transform cell, int index)
    {
        if (Find(cell) is not { } item)
        {
            return;
        }

        // Recorded before the renderer runs, so that the callback can already use GetItemIndex and
        // IsSelect on this cell.
        m_ItemTransformIndexDic[cell] = index;
        if (m_Data is null)
        {
            Log.Error("当前没有设定数据 m_Data == null");
        }
        else if (TryGetData(index, out TData data))
        {
            // The renderer must set everything that depends on the entry, chosen look included,
            // because the cell may still carry what the last one left. An index outside the data
            // keeps the cell as it was.
            m_ItemRenderer?.Invoke(index, data, item, m_OnClickItemHashSet.Contains(index));
        }
    }

    private void InitCacheParent()
    {
        // A cache that the grid already has is used again. It must exist before the first cell is
        // made, because new cells are placed under it.
        if (!m_Owner.CacheRect)
        {
            SceneObject cache = new("Cache", typeof(RectTransform));
            cache.Transform.SetParent(m_Owner.Transform, keepWorldPose: false);
            m_Owner.CacheRect = (RectTransform)cache.Transform;
        }

        m_Owner.CacheRect.SceneObject.SetActive(false);
    }

    /// <summary>
    /// Called by the pool when it has no cell to give. Throws when the screen cannot be made, so no
    /// empty entry gets into the dictionaries.
    /// </summary>
    private TItemRenderer OnCreateItemRenderer()
    {
        TItemRenderer item = QaviFactory.Instantiate<TItemRenderer>(m_BindVo, m_Owner.CacheRect) ?? throw new InvalidOperationException($"{typeof(TItemRenderer).Name} cannot be made.");
        m_ItemTransformDic[item.OwnerRectTransform] = item;
        if (m_OnClickItemEvent is not null)
        {
            HookClick(item);
        }

        return item;
    }

    private void HookClick(TItemRenderer item)
    {
        if (item.m_EventTable.FindEvent<UIEventP0>(m_ItemClickEventName) is { } click)
        {
            // Holds the cell and not an index, because the same cell serves many entries; the
            // index is looked up when the click comes.
            click.Add(() => OnClickItem(item));
        }
        else
        {
            Log.Error("当前监听的事件未找到 请检查 " + typeof(TItemRenderer).Name + " 中是否有这个事件 " + m_ItemClickEventName);
        }
    }

    private void OnClickItem(TItemRenderer item)
    {
        int index = GetItemIndex(item);
        if (TryGetData(index, out TData data))
        {
            // Choose runs before the callback is called, so the handler sees the new choice. If an
            // older entry had to go, its event has already been raised by then.
            m_OnClickItemEvent!(index, data, item, Choose(index));
        }
    }

    /// <summary>Whether the entry is chosen now. When there are too many, the first one goes.</summary>
    private bool Choose(int index)
    {
        if (m_OnClickItemHashSet.Contains(index))
        {
            // A second click on a chosen entry takes the choice back only when cancelling is on;
            // otherwise the entry stays chosen and true is reported again.
            if (m_RepetitionCancel)
            {
                RemoveSelectIndex(index);
            }

            return !m_RepetitionCancel;
        }

        // With a limit of 2 and 4, 7 chosen, a click on 9 drops 4 and leaves 7, 9.
        if (m_OnClickItemQueue.Count >= m_MaxClickCount)
        {
            int oldest = m_OnClickItemQueue[0];
            RemoveSelectIndex(oldest);
            // The dropped entry is reported only while it has a cell on the screen.
            if (GetItemByIndex(oldest) is { } left)
            {
                m_OnClickItemEvent!(oldest, m_Data![oldest], left, false);
            }
        }

        m_OnClickItemQueue.Add(index);
        return m_OnClickItemHashSet.Add(index);
    }

    private void RemoveSelectIndex(int index)
    {
        m_OnClickItemQueue.Remove(index);
        m_OnClickItemHashSet.Remove(index);
    }

    private int GetItem(int position, out float offset)
    {
        offset = 0;
        // As an unsigned number -1 becomes huge, so this one test refuses positions below zero as
        // well as those past the end.
        if ((uint)position >= (uint)m_Owner.ShownCount)
        {
            return -1;
        }

        ListRow row = m_Owner.ShownAt(position);
        // The cell's place along the scroll less the scrolled distance. Down the list Y falls,
        // hence the minus: a cell at Y -300 with the content scrolled by 320 gives 300 - 320 =
        // -20.
        offset = m_Owner.IsHorizontal ? row.Rect.AnchoredPosition.X - m_Owner.ContentOffset : -row.Rect.AnchoredPosition.Y - m_Owner.ContentOffset;
        return row.Index;
    }

    private TItemRenderer? Find(Transform cell)
    {
        if (m_ItemTransformDic.TryGetValue(cell, out TItemRenderer? item))
        {
            return item;
        }

        Log.Error(cell.Name + " 没找到这个关联对象 请检查错误");
        return null;
    }

    private bool TryGetData(int index, out TData data)
    {
        // Also refuses the -1 of a waiting cell, through the unsigned comparison, and any index
        // while no data is set. On false the data is only a default and must not be used.
        bool isThere = m_Data is not null && (uint)index < (uint)m_Data.Count;
        data = isThere ? m_Data![index] : default!;
        return isThere;
    }
}
