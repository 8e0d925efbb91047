using System.Globalization;
using System.Numerics;
using System.Text;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Vantorra.Logic.Tutorial;

/// <summary>A recorded drive. Its file has every tenth of a second; the steps between lie on the curve that the car's speed gives.</summary>
public sealed class InputRecord : DataAsset, IContentFilled
{
    /// <summary>Physics steps from one line of the file to the next.</summary>
    public const int StepsPerFrame = 5;

    private const int Columns = 17;
    private const float FrameSeconds = StepsPerFrame * 0.02f;

    public Vector3 startPosition { get; set; }

    public Quaternion startRotation { get; set; } = Quaternion.Identity;

    public Vector3 startVelocity { get; set; }

    public Vector3 startAngularVelocity { get; set; }

    /// <summary>As the file has them: place, turn, speed, spin, throttle, brake, steering, hand brake.</summary>
    public string[] frames { get; set; } = [];

    /// <summary>One for each physics step.</summary>
    [Transient]
    public List<SampleCarInput> records { get; } = [];

    public static string Write(in SampleCarInput s)
    {
        ReadOnlySpan<float> values =
        [
            s.position.X, s.position.Y, s.position.Z, s.rotation.X, s.rotation.Y, s.rotation.Z, s.rotation.W, s.velocity.X, s.velocity.Y, s.velocity.Z,
            s.angularVelocity.X, s.angularVelocity.Y, s.angularVelocity.Z, s.Acceleration, s.BrakeReverse, s.Horizontal, s.HandBrake ? 1 : 0,
        ];
        StringBuilder line = new();
        for (int i = 0; i < values.Length; i++)
        {
            // Millimetres, and turns to a hundredth of a degree.
            line.Append(i > 0 ? " " : "").Append(values[i].ToString(i is >= 3 and <= 6 ? "0.#####" : "0.###", CultureInfo.InvariantCulture));
        }

        return line.ToString();
    }

    public void OnFilled()
    {
        records.Clear();
        SampleCarInput[] keys = [.. frames.Select(Read)];
        for (int i = 0; i + 1 < keys.Length; i++)
        {
            for (int step = 0; step < StepsPerFrame; step++)
            {
                records.Add(Between(keys[i], keys[i + 1], (float)step / StepsPerFrame));
            }
        }
    }

    public static SampleCarInput Read(string line)
    {
        string[] parts = line.Split(' ');
        if (parts.Length != Columns)
        {
            throw new FormatException($"a frame has {Columns} numbers, not {parts.Length}");
        }

        float[] v = [.. parts.Select(static part => float.Parse(part, CultureInfo.InvariantCulture))];
        return new SampleCarInput
        {
            position = new Vector3(v[0], v[1], v[2]), rotation = Quaternion.Normalize(new Quaternion(v[3], v[4], v[5], v[6])), velocity = new Vector3(v[7], v[8], v[9]),
            angularVelocity = new Vector3(v[10], v[11], v[12]), Acceleration = v[13], BrakeReverse = v[14], Horizontal = v[15], InputHorizontal = v[15],
            Vertical = v[13] - v[14], InputVertical = v[13] - v[14], HandBrake = v[16] > 0,
        };
    }

    private static SampleCarInput Between(in SampleCarInput a, in SampleCarInput b, float part)
    {
        SampleCarInput s = a;
        (float square, float cube) = (part * part, part * part * part);
        s.position = (a.position * ((2 * cube) - (3 * square) + 1)) + (b.position * ((3 * square) - (2 * cube)))
            + (a.velocity * (FrameSeconds * (cube - (2 * square) + part))) + (b.velocity * (FrameSeconds * (cube - square)));
        s.rotation = Rotations.Slerp(a.rotation, b.rotation, part);
        s.velocity = Vector3.Lerp(a.velocity, b.velocity, part);
        s.angularVelocity = Vector3.Lerp(a.angularVelocity, b.angularVelocity, part);
        s.Horizontal = s.InputHorizontal = a.Horizontal + ((b.Horizontal - a.Horizontal) * part);
        return s;
    }
}
