namespace Tovan.Engine;

/// <summary>A part of the layer that the parts below it know nothing of: it hooks itself into the frame, and tells the content reader what it can make.</summary>
/// <remarks>Its project names it once: <c>[assembly: EnginePart&lt;PhysicsPart&gt;]</c>.</remarks>
public interface IEnginePart
{
    /// <summary>Runs once, before the first frame and before anything is read.</summary>
    static abstract void Install();
}

/// <summary>Names the <see cref="IEnginePart"/> of a project.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class EnginePartAttribute<T> : EnginePartAttribute where T : IEnginePart
{
    internal override void Install() => T.Install();
}

/// <summary>What all of them have in common, whatever part they name.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public abstract class EnginePartAttribute : Attribute
{
    internal abstract void Install();
}
