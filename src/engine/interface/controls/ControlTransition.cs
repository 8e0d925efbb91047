namespace Tovan.Engine.Interface;

/// <summary>How a control shows that it is pressed, hovered or switched off.</summary>
public enum ControlTransition
{
    /// <summary>Lighter under the mouse, darker and a little smaller while pressed, faded when it cannot be used.</summary>
    Soft,

    /// <summary>Another picture for each state.</summary>
    Sprites,

    None,
}
