namespace Tovan.Engine;

/// <summary>Fixes when a class of components is called within each phase: lower numbers first, equal ones by creation.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CallbackOrderAttribute : Attribute
{
    public int Step { get; set; }

    public int Frame { get; set; }

    /// <summary>Below 50 what moves: cars' looks, then the camera rig. At 50 the virtual camera. Above it whoever reads the final view.</summary>
    public int Late { get; set; }
}
