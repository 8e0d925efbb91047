using System.Numerics;

namespace Tovan.Engine.Interface;

/// <summary>What lists and grids of any length share: only what is on the screen exists, and is used again for the next entry.</summary>
/// <remarks>Rows are copies of named templates, the children that stand under the content when the view is first used.</remarks>
public abstract class RecycledView : Component
{
    private readonly Dictionary<string, RectTransform> _templates = [];
    private readonly Dictionary<string, Stack<ListRow>> _free = [];
    private bool _hasTemplates;
    private bool _isRefreshing;
    private Vector2 _seenOffset;
    private Vector2 _seenSize;
    private float _snapTarget = float.NaN;
    private int _snapIndex;
    private float _glideSpeed;

    // Shown rows in the order of their entries.
    private protected List<ListRow> Rows { get; } = [];

    public int Count { get; private set; }

    public bool IsInitialised { get; private protected set; }

    public bool IsHorizontal { get; set; }

    public float Spacing { get; set; }

    public Edges Padding { get; set; }

    /// <summary>Where entries stand that do not fill the view.</summary>
    public ChildAlignment Alignment { get; set; }

    /// <summary>After a drag the view comes to rest with an entry at its start.</summary>
    public bool Snaps { get; set; }

    /// <summary>Told the entry that a snapping view has come to rest at.</summary>
    public Listeners<int> Snapped { get; } = new();

    public ScrollView Scroll => SceneObject.GetOrAddComponent<ScrollView>();

    public RectTransform Content => Scroll.Content ? Scroll.Content : throw new InvalidOperationException($"The list '{Name}' has no content.");

    public int ShownCount => Rows.Count;

    public bool IsDragging => Scroll.IsDragging;

    /// <summary>How far the content is scrolled from its start; grows downward, or to the right.</summary>
    [Transient]
    public float ContentOffset
    {
        get => Scroll.Offset[Axis];
        set
        {
            Vector2 offset = Scroll.Offset;
            offset[Axis] = value;
            Scroll.Offset = offset;
            RefreshRows();
        }
    }

    /// <summary>The entry nearest to the start of the view.</summary>
    public int NearestIndex
    {
        get
        {
            int index = IndexAt(ContentOffset);
            return ContentOffset - StartOf(index) > SizeOf(index) / 2 && index + 1 < Count ? NextLine(index) : index;
        }
    }

    private protected int Axis => IsHorizontal ? 0 : 1;

    private protected float ViewLength => Scroll.View.Rect.Size[Axis];

    /// <summary>0, 0.5 or 1 of the free room that goes before the entries.</summary>
    private protected float AlignOf(int axis) => (axis == 0 ? (int)Alignment % 3 : (int)Alignment / 3) * 0.5f;

    /// <summary>The n-th of the shown rows.</summary>
    public ListRow ShownAt(int position) => Rows[position];

    /// <summary>The row that shows an entry; null while it is off the screen.</summary>
    public ListRow? ShownByIndex(int index) => Rows.Find(r => r.Index == index);

    /// <summary>Sets how many entries there are, also before the view is initialised.</summary>
    /// <param name="resetsPosition">Back to the start.</param>
    public void SetCount(int count, bool resetsPosition = true)
    {
        Count = Math.Max(0, count);
        CountChanged();
        if (!IsInitialised)
        {
            return;
        }

        FreeAll();
        FitContent();
        if (resetsPosition)
        {
            Scroll.Offset = Vector2.Zero;
        }
        else
        {
            float last = Math.Max(0, Content.Rect.Size[Axis] - ViewLength);
            ContentOffset = Math.Clamp(ContentOffset, 0, last);
        }

        RefreshRows();
    }

    /// <summary>Fills all shown rows again.</summary>
    public void Redraw()
    {
        FreeAll();
        RefreshRows();
    }

    /// <summary>Brings an entry to the start of the view, or <paramref name="offset"/> units behind it. The entry after the last means the very end.</summary>
    public void MoveTo(int index, float offset = 0)
    {
        if (!IsInitialised || Count == 0)
        {
            return;
        }

        _snapTarget = float.NaN;
        index = Math.Clamp(index, 0, Count);

        // Rows met for the first time may have other sizes than guessed: look again until the place holds.
        for (int round = 0; round < 8; round++)
        {
            float last = Math.Max(0, Content.Rect.Size[Axis] - ViewLength);
            float wanted = index == Count ? last : Math.Clamp(StartOf(index) - offset, 0, last);
            if (round > 0 && Math.Abs(ContentOffset - wanted) < 0.01f)
            {
                break;
            }

            ContentOffset = wanted;
        }
    }

    /// <summary>Glides to an entry, fast at first, then gently.</summary>
    public void GlideTo(int index)
    {
        _glideSpeed = 0;
        _snapIndex = Math.Clamp(index, 0, Math.Max(0, Count - 1));
        _snapTarget = PlaceOfSnap();
        Scroll.StopMovement();
    }

    /// <summary>Moves to an entry at an even speed, canvas units a second.</summary>
    public void GlideAtSpeed(int index, float speed)
    {
        if (speed <= 0)
        {
            MoveTo(index);
            return;
        }

        GlideTo(index);
        _glideSpeed = speed;
    }

    /// <summary>Moves to an entry evenly within a time.</summary>
    public void GlideWithin(int index, float seconds)
    {
        GlideTo(index);
        GlideAtSpeed(index, seconds <= 0 ? 0 : Math.Max(0.01f, Math.Abs(_snapTarget - ContentOffset) / seconds));
    }

    /// <summary>For providers: a row of the named template, used again if one is free.</summary>
    public ListRow NewRow(string template)
    {
        ReadTemplates();
        if (_free.TryGetValue(template, out Stack<ListRow>? free) && free.TryPop(out ListRow? row))
        {
            row.Object.SetActive(true);
            return row;
        }

        if (!_templates.TryGetValue(template, out RectTransform? original))
        {
            throw new ArgumentException($"The list '{Name}' has no template '{template}'.");
        }

        SceneObject copy = SceneObject.Instantiate(original.SceneObject, Content);
        copy.Name = template;
        copy.SetActive(true);
        RectTransform rect = (RectTransform)copy.Transform;
        rect.IgnoresLayout = true;
        return new ListRow(template, rect);
    }

    /// <summary>Shows what belongs on the screen now. It happens by itself once a frame, and inside the calls that move the view.</summary>
    public void RefreshRows()
    {
        if (!IsInitialised || _isRefreshing || !SceneObject.ActiveInHierarchy)
        {
            return;
        }

        _isRefreshing = true;
        try
        {
            ShowRows();
            _seenOffset = Scroll.Offset;
            _seenSize = Scroll.View.Rect.Size;
        }
        finally
        {
            _isRefreshing = false;
        }
    }

    private protected abstract void CountChanged();

    private protected abstract float StartOf(int index);

    private protected abstract float SizeOf(int index);

    private protected abstract int IndexAt(float offset);

    private protected abstract int NextLine(int index);

    private protected abstract void ShowRows();

    private protected abstract float ContentLength { get; }

    private protected void FitContent()
    {
        float length = ContentLength;
        if (Math.Abs(Content.Rect.Size[Axis] - length) < 0.01f)
        {
            return;
        }

        if (IsHorizontal)
        {
            Content.Width = length;
        }
        else
        {
            Content.Height = length;
        }
    }

    private protected void Begin()
    {
        ReadTemplates();
        IsInitialised = true;
        Content.FitWidth = Content.FitHeight = false;
        if (Content.SceneObject.GetComponent<LayoutGroup>() is { } group)
        {
            // The list places its rows itself.
            group.Enabled = false;
        }

        Scroll.ScrollsAcross = IsHorizontal;
        Scroll.ScrollsDown = !IsHorizontal;
        Scroll.DragEnded.Remove(StartSnap);
        Scroll.DragEnded.Add(StartSnap);
        SetCount(Count);
    }

    private protected virtual void Free(ListRow row)
    {
        row.Index = -1;
        row.Object.SetActive(false);
        if (!_free.TryGetValue(row.Template, out Stack<ListRow>? free))
        {
            _free[row.Template] = free = new Stack<ListRow>();
        }

        free.Push(row);
    }

    private protected void FreeAll()
    {
        // The last one first, so that the same rows come back to the same places.
        for (int i = Rows.Count - 1; i >= 0; i--)
        {
            Free(Rows[i]);
        }

        Rows.Clear();
    }

    protected override void OnEnabled()
    {
        // A list that nobody has filled yet must not show its templates.
        if (GetComponent<ScrollView>() is { Content: { } content } && content)
        {
            ReadTemplates();
        }

        // Entries may have changed while it was out of sight.
        _seenSize = new Vector2(float.NaN);
    }

    protected override void OnLateFrame()
    {
        if (!IsInitialised)
        {
            return;
        }

        if (!float.IsNaN(_snapTarget))
        {
            Snap();
        }

        if (Scroll.Offset != _seenOffset || Scroll.View.Rect.Size != _seenSize)
        {
            RefreshRows();
        }
    }

    private void StartSnap()
    {
        if (Snaps && Count > 0)
        {
            // A throw carries it further than it was dragged.
            float thrown = ContentOffset + (Scroll.Velocity[Axis] * (IsHorizontal ? -0.15f : 0.15f));
            int index = IndexAt(thrown);
            GlideTo(thrown - StartOf(index) > SizeOf(index) / 2 && index + 1 < Count ? NextLine(index) : index);
        }
    }

    private float PlaceOfSnap() => Math.Clamp(StartOf(_snapIndex), 0, Math.Max(0, Content.Rect.Size[Axis] - ViewLength));

    private void Snap()
    {
        if (Scroll.IsDragging)
        {
            _snapTarget = float.NaN;
            return;
        }

        // Entries that come into sight on the way may be longer than guessed.
        _snapTarget = PlaceOfSnap();
        float step = _glideSpeed * Clock.UnscaledDeltaTime;
        float at = _glideSpeed > 0
            ? ContentOffset + Math.Clamp(_snapTarget - ContentOffset, -step, step)
            : ControlMotion.Ease(ContentOffset, _snapTarget, Clock.UnscaledDeltaTime, 0.06f);
        if (Math.Abs(at - _snapTarget) < 0.5f)
        {
            at = _snapTarget;
            _snapTarget = float.NaN;
        }

        ContentOffset = at;
        if (float.IsNaN(_snapTarget))
        {
            Snapped.Invoke(NearestIndex);
        }
    }

    private void ReadTemplates()
    {
        if (_hasTemplates)
        {
            return;
        }

        _hasTemplates = true;
        for (int i = 0; i < Content.ChildCount; i++)
        {
            if (Content.GetChild(i) is RectTransform template)
            {
                _templates.TryAdd(template.Name, template);
                template.SceneObject.SetActive(false);
            }
        }
    }
}
