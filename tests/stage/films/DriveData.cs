using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.World;

namespace Tovan.Stage;

/// <summary>A table of the player's car and the camera, frame by frame: what jumps or clips shows in its numbers before anybody has to look at pictures.</summary>
public sealed class DriveData : IDisposable
{
    private readonly StreamWriter _file;

    public DriveData(string folder)
    {
        _file = new StreamWriter(Path.Combine(Directory.CreateDirectory(folder).FullName, "data.csv"));
        _file.WriteLine("seconds,picture,x,y,z,kmh,pitch,yaw,roll,up,yawRate,overGround,ground,wheels,rpm,load,acceleration,eyeX,eyeY,eyeZ,eyeMetres,eyeOverGround,eyePitch,fieldOfView,acrossPicture,upPicture,isHidden,hiddenCorners");
    }

    /// <param name="picture">Its number; -1 if this frame was not drawn.</param>
    public void Note(double seconds, int picture, ICar car)
    {
        Camera camera = Camera.Main!;
        (Transform body, Transform eye) = (car.VisualTransform, camera.Transform);
        (Vector3 at, Vector3 turn) = (body.Position, body.EulerAngles);
        Vector3 seen = eye.InverseTransformPoint(at + (body.Up * 0.8f));

        // In halves of the picture: beyond 1 the car is outside.
        float half = MathF.Tan(camera.FieldOfView / 2 * MathEx.DegreesToRadians);
        (float across, float up) = seen.Z > 0 ? (seen.X / seen.Z / half / (16 / 9f), seen.Y / seen.Z / half) : (99, 99);
        bool isHidden = PhysicsWorld.Linecast(eye.Position, at + (body.Up * 1.2f), out _, Layers.Mask("Ground", "Building"));

        // Corners of the picture that stand in something, though the eye does not.
        int corners = 0;
        foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)])
        {
            const float Near = 0.15f;
            Vector3 place = eye.TransformPoint(new Vector3(corner.X * half * 16 / 9 * Near, corner.Y * half * Near, Near));
            corners += PhysicsWorld.Linecast(at + (body.Up * 1.2f), place, out _, Layers.Mask("Ground", "Building")) ? 1 : 0;
        }

        _file.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{seconds:0.000},{picture},{at.X:0.000},{at.Y:0.000},{at.Z:0.000},{car.SpeedInHour:0.0},{MathEx.DeltaAngle(0, turn.X):0.0},{turn.Y:0.0},{MathEx.DeltaAngle(0, turn.Z):0.0},{body.Up.Y:0.00},{Vector3.Dot(car.RB.AngularVelocity, body.Up):0.000},{at.Y - WorldLand.Land.SurfaceAt(at.X, at.Z):0.00},{LandGroundEntity.TypeAt(WorldLand.Land, at.X, at.Z)},{string.Concat(car.IWheels.Select(static wheel => wheel.IsGrounded ? 1 : 0))},{(car as CarController)?.EngineRPM:0},{car.EngineLoad:0.00},{car.CurrentAcceleration:0.0},{eye.Position.X:0.000},{eye.Position.Y:0.000},{eye.Position.Z:0.000},{Vector3.Distance(at, eye.Position):0.00},{eye.Position.Y - WorldLand.Land.SurfaceAt(eye.Position.X, eye.Position.Z):0.00},{MathEx.DeltaAngle(0, eye.EulerAngles.X):0.0},{camera.FieldOfView:0.0},{across:0.00},{up:0.00},{(isHidden ? 1 : 0)},{corners}"));
    }

    public void Dispose() => _file.Dispose();
}
