using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Tests;

/// <summary>What the player in the other process is to do from now on.</summary>
/// <param name="Starts">He presses start in the hall.</param>
/// <param name="Course">The line on which he drives.</param>
/// <param name="Plays">Without a course he drives as he likes.</param>
/// <param name="Stays">He does not leave the result by himself.</param>
internal readonly record struct Order(bool Starts, Course? Course, bool Plays = false, bool Stays = false)
{
    public static Order Read(BinaryReader from)
    {
        (bool starts, bool plays, bool stays) = (from.ReadBoolean(), from.ReadBoolean(), from.ReadBoolean());
        return new Order(starts, from.ReadBoolean() ? new Course(ReadVector(from), ReadVector(from), from.ReadSingle()) : null, plays, stays);
    }

    public void Write(BinaryWriter to)
    {
        to.Write(Starts);
        to.Write(Plays);
        to.Write(Stays);
        to.Write(Course is not null);
        if (Course is { } course)
        {
            foreach (float number in (ReadOnlySpan<float>)[course.From.X, course.From.Y, course.From.Z, course.To.X, course.To.Y, course.To.Z, course.Kmh])
            {
                to.Write(number);
            }
        }
    }

    public void Give(Person person)
    {
        person.Starts = Starts;
        person.Course = Course;
        person.IsIdle = Course is null && !Plays;
        person.Leaves = !Stays;
    }

    private static Vector3 ReadVector(BinaryReader from) => new(from.ReadSingle(), from.ReadSingle(), from.ReadSingle());
}
