namespace Tovan.Engine.Interface;

/// <summary>Fades, freezes or opens to hits a whole subtree.</summary>
public sealed class CanvasGroup : Component
{
    private float _alpha = 1;
    private bool _ignoresParents;
    private bool _isInteractable = true;

    /// <summary>How many groups stand apart from their parents; while none does, hidden subtrees need no walk.</summary>
    internal static int IgnoringCount { get; set; }

    /// <summary>0 to 1, times the parents' alpha. At 0 nothing is drawn, but hits are still taken.</summary>
    public float Alpha
    {
        get => _alpha;
        set
        {
            float alpha = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (_alpha != alpha)
            {
                _alpha = alpha;
                Canvases.MarkPictureChanged();
            }
        }
    }

    public bool IsInteractable
    {
        get => _isInteractable;
        set
        {
            if (_isInteractable == value)
            {
                return;
            }

            _isInteractable = value;
            if (IsActiveAndEnabled)
            {
                foreach (Selectable control in SceneObject.GetComponentsInChildren<Selectable>())
                {
                    control.Refresh();
                }
            }
        }
    }

    /// <summary>Off: pointers go through everything below.</summary>
    public bool CatchesHits { get; set; } = true;

    /// <summary>Stays drawn and clickable whatever the groups above say.</summary>
    public bool IgnoresParents
    {
        get => _ignoresParents;
        set
        {
            if (_ignoresParents != value)
            {
                _ignoresParents = value;
                if (IsActiveAndEnabled)
                {
                    IgnoringCount += value ? 1 : -1;
                }

                Canvases.MarkPictureChanged();
            }
        }
    }

    protected override void OnEnabled()
    {
        SceneObject.UseRectTransform().AlphaGroup = this;
        IgnoringCount += _ignoresParents ? 1 : 0;
        Canvases.MarkPictureChanged();
    }

    protected override void OnDisabled()
    {
        SceneObject.UseRectTransform().AlphaGroup = null;
        IgnoringCount -= _ignoresParents ? 1 : 0;
        Canvases.MarkPictureChanged();
    }
}
