/*
 * Keeps whether the panel is open only in the local save: the target height and the two buttons
 * are both derived from it. A click writes the flag and swaps the buttons at once, and OnFrame
 * then moves the strip until it reaches the new height.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>A strip of further buttons that slides out and in, and stays as the player left it.</summary>
public sealed class MobileButtonsPanel : Component
{
    private const string StateKey = "ButtonsPanelIsOpen";

    public float CloseY;
    public float OpenY;

    /// <summary>Units per second.</summary>
    public float OpenCloseSpeed = 1000;

    public Button? OpenButton;
    public Button? CloseButton;

    private RectTransform _rect = null!;

    public static bool ButtonsPanelIsOpen
    {
        get => Kernel.LocalSave.GetInt(StateKey) == 1;
        set => Kernel.LocalSave.SetInt(StateKey, value ? 1 : 0);
    }

    private float TargetY => ButtonsPanelIsOpen ? OpenY : CloseY;

    protected override void OnStarted()
    {
        _rect = SceneObject.UseRectTransform();
        // Goes straight to the saved place, so there is no slide at the start.
        _rect.SetAnchoredY(TargetY);
        OpenButton?.Clicked.Add(() => Switch(isOpen: true));
        CloseButton?.Clicked.Add(() => Switch(isOpen: false));
        ShowButtons();
    }

    protected override void OnFrame()
    {
        // The exact comparison can end the slide because MoveTowards stops on the target and does
        // not pass it. At speed 1000, a frame of 0.02 s moves the strip 20 units.
        if (_rect.AnchoredPosition.Y != TargetY)
        {
            _rect.SetAnchoredY(MathEx.MoveTowards(_rect.AnchoredPosition.Y, TargetY, OpenCloseSpeed * Clock.DeltaTime));
        }
    }

    private void Switch(bool isOpen)
    {
        ButtonsPanelIsOpen = isOpen;
        ShowButtons();
    }

    private void ShowButtons()
    {
        OpenButton?.SceneObject.SetActive(!ButtonsPanelIsOpen);
        CloseButton?.SceneObject.SetActive(ButtonsPanelIsOpen);
    }
}
