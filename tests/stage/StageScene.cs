namespace Tovan.Stage;

/// <summary>A scene made by code, opened by the name of its class in any case.</summary>
public abstract class StageScene
{
    /// <summary>Makes the objects. Draw with <c>DebugDraw</c>, look with <c>DebugDraw.Look</c>, read keys with <see cref="Keys"/>.</summary>
    public abstract void Build();
}
