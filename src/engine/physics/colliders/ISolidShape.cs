namespace Tovan.Engine.Physics;

/// <summary>A shape in the solver that knows its collider.</summary>
internal interface ISolidShape
{
    Collider Collider { get; }
}
