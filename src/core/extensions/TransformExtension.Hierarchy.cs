/*
 * Moves objects about in the hierarchy, destroys their children and copies world positions between
 * objects. The hierarchy setters reach the Transform through Of, in the other part of this class,
 * and the Sync methods build on the position getters and setters there. The child loops rely on
 * destroyed children keeping their index until the end of the frame, so they can count upwards
 * over a number read once.
 */
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Parents, siblings and children.</summary>
public static partial class TransformExtension
{
    /// <summary>Keeps the pose in the world. Without a living parent the object becomes a root.</summary>
    public static T Parent<T>(this T self, Component? parent) where T : EngineObject
    {
        // The existence test turns a destroyed parent into a plain null, so its Transform is not
        // read.
        Of(self).SetParent(parent ? parent.Transform : null, keepWorldPose: true);
        return self;
    }

    public static T AsRootTransform<T>(this T self) where T : Component => self.Parent(null);

    public static SceneObject AsRootGameObject(this SceneObject self) => self.Parent(null);

    public static T AsFirstSibling<T>(this T self) where T : EngineObject
    {
        Of(self).SetAsFirstSibling();
        return self;
    }

    public static T AsLastSibling<T>(this T self) where T : EngineObject
    {
        Of(self).SetAsLastSibling();
        return self;
    }

    public static T SiblingIndex<T>(this T self, int index) where T : EngineObject
    {
        Of(self).SiblingIndex = index;
        return self;
    }

    /// <summary>They go at the end of the frame and keep their places until then.</summary>
    public static T DestroyChildren<T>(this T self) where T : EngineObject
    {
        Transform parent = Of(self);
        // The count may be read once because destroying does not yet shift the later children; if
        // it did, every second child would be missed.
        for (int i = 0, count = parent.ChildCount; i < count; i++)
        {
            parent.GetChild(i).DestroyGameObjGracefully();
        }

        return self;
    }

    public static T DestroyChildrenWithCondition<T>(this T self, Func<Transform, bool> condition) where T : Component
    {
        for (int i = 0, count = self.Transform.ChildCount; i < count; i++)
        {
            Transform child = self.Transform.GetChild(i);
            // The condition must not detach children: with three, detaching the first moves the
            // others down, so the next step skips one and the last asks for index 2 where only 0
            // and 1 are left.
            if (condition(child))
            {
                child.DestroyGameObjGracefully();
            }
        }

        return self;
    }

    /// <summary>
    /// Copies the world position once, z included; the object does not follow later moves.
    /// </summary>
    public static T SyncPositionFrom<T>(this T self, EngineObject from) where T : EngineObject => self.Position(from.Position());

    public static T SyncPositionTo<T>(this T self, EngineObject to) where T : EngineObject
    {
        // Here the argument is moved, while the chain goes on with self.
        to.Position(self.Position());
        return self;
    }

    /// <summary>Keeps the own z.</summary>
    public static T SyncPosition2DFrom<T>(this T self, EngineObject from) where T : EngineObject => self.Position2D(from.Position2D());

    /// <summary>The other keeps its z.</summary>
    public static T SyncPosition2DTo<T>(this T self, EngineObject to) where T : EngineObject
    {
        to.Position2D(self.Position2D());
        return self;
    }
}
