/*
 * Reads and writes the place, turn and size of an object's Transform, whether the caller holds the
 * scene object or one of its components. Of finds the Transform; overloads with loose coordinates
 * build a vector and pass it to the overload that assigns the property. Single-axis setters read
 * the current vector, replace one part and write it all back. Names with Local are relative to the
 * parent, while Position, Rotation and EulerAngles are their counterparts in the world. The
 * LocalPosition getter and its vector setter first test that the object exists; the other
 * assigning setters do not.
 */
using System.Numerics;
using Tovan.Engine;

namespace Tovan.Core;

/// <summary>Chainable places, turns, sizes and parents for scene objects and components alike; each setter returns what it was called on.</summary>
public static partial class TransformExtension
{
    public static Vector3 Position(this EngineObject self) => Of(self).Position;

    /// <summary>
    /// The other world position setters here end in this one, so a change to how a position is
    /// written belongs in it.
    /// </summary>
    public static T Position<T>(this T self, Vector3 value) where T : EngineObject
    {
        Of(self).Position = value;
        return self;
    }

    public static T Position<T>(this T self, float x, float y, float z) where T : EngineObject => self.Position(new Vector3(x, y, z));

    /// <summary>Keeps z.</summary>
    public static T Position<T>(this T self, float x, float y) where T : EngineObject => self.Position(new Vector3(x, y, Of(self).Position.Z));

    public static float PositionX(this EngineObject self) => Of(self).Position.X;

    public static T PositionX<T>(this T self, float value) where T : EngineObject
    {
        // Reads all three coordinates so that y and z survive: (1, 2, 3) with value 9 becomes (9,
        // 2, 3).
        Vector3 old = Of(self).Position;
        return self.Position(new Vector3(value, old.Y, old.Z));
    }

    /// <summary>
    /// Maps the current world x to a new one: with x at 4, x =&gt; x + 1 writes 5. The function
    /// runs before y and z are read, so a move it makes along those axes is kept.
    /// </summary>
    public static T PositionX<T>(this T self, Func<float, float> xSetter) where T : EngineObject => self.PositionX(xSetter(self.PositionX()));

    public static float PositionY(this EngineObject self) => Of(self).Position.Y;

    public static T PositionY<T>(this T self, float value) where T : EngineObject
    {
        Vector3 old = Of(self).Position;
        return self.Position(new Vector3(old.X, value, old.Z));
    }

    /// <summary>
    /// The function gets the world y, not the local one, and is called once.
    /// </summary>
    public static T PositionY<T>(this T self, Func<float, float> ySetter) where T : EngineObject => self.PositionY(ySetter(self.PositionY()));

    public static float PositionZ(this EngineObject self) => Of(self).Position.Z;

    public static T PositionZ<T>(this T self, float value) where T : EngineObject
    {
        Vector3 old = Of(self).Position;
        return self.Position(new Vector3(old.X, old.Y, value));
    }

    /// <summary>
    /// The function runs before the write, so if it throws, the position stays as it was.
    /// </summary>
    public static T PositionZ<T>(this T self, Func<float, float> zSetter) where T : EngineObject => self.PositionZ(zSetter(self.PositionZ()));

    public static T PositionIdentity<T>(this T self) where T : EngineObject => self.Position(Vector3.Zero);

    /// <summary>
    /// Drops z; passing the result to the Position2D setter keeps the z of the object written to.
    /// </summary>
    public static Vector2 Position2D(this EngineObject self) => Of(self).Position.ToVector2();

    /// <summary>Keeps z.</summary>
    public static T Position2D<T>(this T self, Vector2 value) where T : EngineObject => self.Position(value.X, value.Y);

    /// <summary>Zero for what does not exist.</summary>
    public static Vector3 LocalPosition(this EngineObject? self) => self ? Of(self).LocalPosition : default;

    /// <summary>What does not exist is left alone, and none is returned.</summary>
    public static T LocalPosition<T>(this T self, Vector3 localPos) where T : EngineObject
    {
        // Tested before Of, which would throw on null.
        if (!self)
        {
            // The null travels on down the chain: a further LocalPosition with a vector accepts
            // it, but LocalRotation or LocalScale throws on it.
            return null!;
        }

        Of(self).LocalPosition = localPos;
        return self;
    }

    /// <summary>
    /// Does not touch self before the vector overload tests it, so a null self gives null back; the
    /// overload with x and y reads the old z first and throws.
    /// </summary>
    public static T LocalPosition<T>(this T self, float x, float y, float z) where T : EngineObject => self.LocalPosition(new Vector3(x, y, z));

    /// <summary>Keeps z.</summary>
    public static T LocalPosition<T>(this T self, float x, float y) where T : EngineObject => self.LocalPosition(new Vector3(x, y, Of(self).LocalPosition.Z));

    public static float LocalPositionX(this EngineObject self) => Of(self).LocalPosition.X;

    public static T LocalPositionX<T>(this T self, float value) where T : EngineObject
    {
        // Of comes before the existence test in LocalPosition, so a null self throws here instead
        // of being returned as null.
        Vector3 old = Of(self).LocalPosition;
        return self.LocalPosition(new Vector3(value, old.Y, old.Z));
    }

    public static float LocalPositionY(this EngineObject self) => Of(self).LocalPosition.Y;

    public static T LocalPositionY<T>(this T self, float value) where T : EngineObject
    {
        // Keeps x and z: (1, 2, 3) with value 9 becomes (1, 9, 3).
        Vector3 old = Of(self).LocalPosition;
        return self.LocalPosition(new Vector3(old.X, value, old.Z));
    }

    public static float LocalPositionZ(this EngineObject self) => Of(self).LocalPosition.Z;

    public static T LocalPositionZ<T>(this T self, float value) where T : EngineObject
    {
        // Reads through Of first, so this too needs an object that is not null.
        Vector3 old = Of(self).LocalPosition;
        return self.LocalPosition(new Vector3(old.X, old.Y, value));
    }

    /// <summary>
    /// Puts the object on its parent's origin; goes through the vector setter and so leaves alone
    /// what does not exist.
    /// </summary>
    public static T LocalPositionIdentity<T>(this T self) where T : EngineObject => self.LocalPosition(Vector3.Zero);

    public static Vector2 LocalPosition2D(this EngineObject self) => Of(self).LocalPosition.ToVector2();

    /// <summary>Keeps z.</summary>
    public static T LocalPosition2D<T>(this T self, Vector2 value) where T : EngineObject => self.LocalPosition(value.X, value.Y);

    public static Quaternion Rotation(this EngineObject self) => Of(self).Rotation;

    public static T Rotation<T>(this T self, Quaternion value) where T : EngineObject
    {
        Of(self).Rotation = value;
        return self;
    }

    /// <summary>
    /// Works on the world rotation, so the object ends unturned even below a turned parent.
    /// </summary>
    public static T RotationIdentity<T>(this T self) where T : EngineObject => self.Rotation(Quaternion.Identity);

    public static Quaternion LocalRotation(this EngineObject self) => Of(self).LocalRotation;

    public static T LocalRotation<T>(this T self, Quaternion value) where T : EngineObject
    {
        Of(self).LocalRotation = value;
        return self;
    }

    /// <summary>
    /// Clears only the object's own turn; it then stands as its parent does.
    /// </summary>
    public static T LocalRotationIdentity<T>(this T self) where T : EngineObject => self.LocalRotation(Quaternion.Identity);

    /// <summary>Degrees.</summary>
    public static Vector3 EulerAngles(this EngineObject self) => Of(self).EulerAngles;

    /// <summary>Degrees.</summary>
    public static T EulerAngles<T>(this T self, Vector3 value) where T : EngineObject
    {
        Of(self).EulerAngles = value;
        return self;
    }

    /// <summary>Degrees; keeps x and y.</summary>
    public static T EulerAnglesZ<T>(this T self, float z) where T : EngineObject
    {
        // Takes x and y from the angles as the Transform reports them now: (10, 20, 30) with z =
        // 90 writes (10, 20, 90).
        Vector3 old = Of(self).EulerAngles;
        return self.EulerAngles(new Vector3(old.X, old.Y, z));
    }

    /// <summary>Degrees.</summary>
    public static Vector3 LocalEulerAngles(this EngineObject self) => Of(self).LocalEulerAngles;

    /// <summary>Degrees.</summary>
    public static T LocalEulerAngles<T>(this T self, Vector3 value) where T : EngineObject
    {
        Of(self).LocalEulerAngles = value;
        return self;
    }

    /// <summary>Degrees; keeps x and y.</summary>
    public static T LocalEulerAnglesZ<T>(this T self, float z) where T : EngineObject
    {
        // Same steps as EulerAnglesZ, but on the angles relative to the parent.
        Vector3 old = Of(self).LocalEulerAngles;
        return self.LocalEulerAngles(new Vector3(old.X, old.Y, z));
    }

    public static Vector3 LocalScale(this EngineObject self) => Of(self).LocalScale;

    public static T LocalScale<T>(this T self, Vector3 value) where T : EngineObject
    {
        Of(self).LocalScale = value;
        return self;
    }

    public static T LocalScale<T>(this T self, float x, float y, float z) where T : EngineObject => self.LocalScale(new Vector3(x, y, z));

    /// <summary>
    /// One number for all three axes: 2 gives (2, 2, 2), whereas the overload with x and y leaves z
    /// alone.
    /// </summary>
    public static T LocalScale<T>(this T self, float xyz) where T : EngineObject => self.LocalScale(new Vector3(xyz));

    /// <summary>Keeps z.</summary>
    public static T LocalScale<T>(this T self, float x, float y) where T : EngineObject => self.LocalScale(new Vector3(x, y, Of(self).LocalScale.Z));

    public static float LocalScaleX(this EngineObject self) => Of(self).LocalScale.X;

    public static T LocalScaleX<T>(this T self, float value) where T : EngineObject
    {
        // The old y and z are written back, so only the width along x changes.
        Vector3 old = Of(self).LocalScale;
        return self.LocalScale(new Vector3(value, old.Y, old.Z));
    }

    public static float LocalScaleY(this EngineObject self) => Of(self).LocalScale.Y;

    public static T LocalScaleY<T>(this T self, float value) where T : EngineObject
    {
        Vector3 old = Of(self).LocalScale;
        return self.LocalScale(new Vector3(old.X, value, old.Z));
    }

    public static float LocalScaleZ(this EngineObject self) => Of(self).LocalScale.Z;

    public static T LocalScaleZ<T>(this T self, float value) where T : EngineObject
    {
        Vector3 old = Of(self).LocalScale;
        return self.LocalScale(new Vector3(old.X, old.Y, value));
    }

    /// <summary>
    /// One, not zero, is the neutral scale; zero would shrink the object to nothing.
    /// </summary>
    public static T LocalScaleIdentity<T>(this T self) where T : EngineObject => self.LocalScale(Vector3.One);

    /// <summary>
    /// Reads LossyScale, while the setters above write LocalScale, so a value read here is not
    /// meant to be written back through them.
    /// </summary>
    public static Vector3 Scale(this EngineObject self) => Of(self).LossyScale;

    /// <summary>To the world's origin, unturned, with a LOCAL scale of one.</summary>
    public static T Identity<T>(this T self) where T : EngineObject => self.PositionIdentity().RotationIdentity().LocalScaleIdentity();

    /// <summary>Exactly onto the parent.</summary>
    public static T LocalIdentity<T>(this T self) where T : EngineObject => self.LocalPositionIdentity().LocalRotationIdentity().LocalScaleIdentity();

    /// <summary>
    /// Accepts a SceneObject or a Component; another kind of EngineObject fails the cast, and null
    /// throws on reading Transform.
    /// </summary>
    private static Transform Of(EngineObject self) => self is SceneObject scene ? scene.Transform : ((Component)self).Transform;
}
