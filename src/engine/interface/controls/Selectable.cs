namespace Tovan.Engine.Interface;

/// <summary>What all controls share: whether they can be used, and how they look in each state.</summary>
public class Selectable : Component, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, IMoving
{
    private static readonly PointerEvent s_release = new();

    private bool _isInteractable = true;
    private bool _isHovered;
    private bool _hasLook;
    private float _light;
    private float _scale = 1;
    private float _alpha = 1;
    private Sprite? _normalSprite;

    public ControlTransition Transition { get; set; }

    /// <summary>What changes its look; the element's own graphic when not set.</summary>
    public Graphic? Target { get; set; }

    public Sprite? PressedSprite { get; set; }

    public Sprite? HoveredSprite { get; set; }

    public Sprite? DisabledSprite { get; set; }

    /// <summary>The own switch. Looks follow it; pointer hooks are told all the same.</summary>
    public bool IsInteractable
    {
        get => _isInteractable;
        set
        {
            if (_isInteractable != value)
            {
                _isInteractable = value;
                Refresh();
            }
        }
    }

    /// <summary>A pressed pointer is over the control.</summary>
    public bool IsEntered { get; private set; }

    public bool IsPressed { get; private set; }

    /// <summary>It was switched off while pressed and has told so then: what is left of that press is no news.</summary>
    private protected bool HasLetGo { get; private set; }

    public RectTransform Rect => SceneObject.UseRectTransform();

    /// <summary>The own switch and all groups above.</summary>
    public bool CanInteract
    {
        get
        {
            if (!_isInteractable || !IsActiveAndEnabled)
            {
                return false;
            }

            for (Transform? at = Transform; at is not null; at = at.Parent)
            {
                if (at is RectTransform { AlphaGroup: { } group })
                {
                    if (!group.IsInteractable)
                    {
                        return false;
                    }

                    if (group.IgnoresParents)
                    {
                        return true;
                    }
                }
            }

            return true;
        }
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        IsPressed = true;
        HasLetGo = false;
        Refresh();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        IsPressed = false;
        Refresh();
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        IsEntered = true;
        Refresh();
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        IsEntered = false;
        Refresh();
    }

    /// <summary>Looks again at groups and state; groups cannot tell each control themselves.</summary>
    public void Refresh()
    {
        if (Transition == ControlTransition.Sprites)
        {
            ShowSprite();
        }

        if (IsActiveAndEnabled)
        {
            ControlMotion.Start(this);
        }
    }

    bool IMoving.Move(float seconds) => !IsDestroyed && IsActiveAndEnabled && MoveLook(seconds);

    /// <summary>A screen that opens shows its controls as they are, without a fade.</summary>
    internal void ShowAtOnce()
    {
        _hasLook = false;
        Refresh();
        MoveLook(0);
    }

    internal void SetHovered(bool isHovered)
    {
        _isHovered = isHovered;
        Refresh();
    }

    /// <summary>Looks as if a pointer were there, for guides and pictures; nobody is told.</summary>
    public void ShowState(bool hovered, bool pressed)
    {
        _isHovered = hovered;
        IsPressed = IsEntered = pressed;
        Refresh();
    }

    protected override void OnEnabled() => ShowAtOnce();

    protected override void OnDisabled()
    {
        _isHovered = false;
        s_release.Position = Input.PointerPosition;
        if (IsPressed)
        {
            OnPointerUp(s_release);
            HasLetGo = true;
        }

        if (IsEntered)
        {
            OnPointerExit(s_release);
        }
    }

    /// <summary>False when everything has arrived.</summary>
    private protected virtual bool MoveLook(float seconds)
    {
        bool canInteract = CanInteract;
        bool isDown = canInteract && IsPressed && IsEntered;
        bool isSoft = Transition == ControlTransition.Soft;
        float light = !isSoft || !canInteract ? 0 : isDown ? -0.14f : _isHovered ? 0.09f : 0;
        float scale = isSoft && isDown ? 0.97f : 1;
        bool isWaiting = GetComponent<ButtonKeys>() is { IsWaiting: true };
        float alpha = isSoft && (!canInteract || isWaiting) ? 0.55f : 1;
        float step = _hasLook ? seconds : float.PositiveInfinity;
        _hasLook = true;
        _light = ControlMotion.Ease(_light, light, step);
        _scale = ControlMotion.Ease(_scale, scale, step, 0.025f);
        _alpha = ControlMotion.Ease(_alpha, alpha, step);
        Graphic? target = Target ? Target : Rect.Graphic;
        if (target)
        {
            target.Light = _light;
        }

        if (Rect.DrawnScale != _scale || Rect.DrawnAlpha != _alpha)
        {
            Rect.DrawnScale = _scale;
            Rect.DrawnAlpha = _alpha;
            Canvases.MarkPictureChanged();
        }

        return _light != light || _scale != scale || _alpha != alpha || isWaiting;
    }

    private void ShowSprite()
    {
        if ((Target ? Target : GetComponent<Image>()) is not Image image)
        {
            return;
        }

        _normalSprite ??= image.Sprite;
        Sprite? wanted = !CanInteract ? DisabledSprite : IsPressed ? PressedSprite : _isHovered ? HoveredSprite : null;
        image.Sprite = wanted ? wanted : _normalSprite;
    }
}
