/*
 * Stores a transform's local position, rotation and scale as one value that later moves leave
 * unchanged.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.StateSync;

/// <summary>A pose within the parent.</summary>
public readonly record struct TransformData(Vector3 position, Quaternion rotation, Vector3 scale)
{
    public static TransformData Of(Transform transform) => new(transform.LocalPosition, transform.LocalRotation, transform.LocalScale);
}
