using System.Numerics;
using System.Runtime.CompilerServices;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Navigation;

/// <summary>Straightens a way within the width of the road, as a driver cuts his corners.</summary>
public sealed class RacingLineModifier : Component, IPathModifier
{
    public int Iterations = 100;

    /// <summary>Metres that a point may move to each side.</summary>
    public float TrackWidth = 5;

    public float IterationsStepLength = 0.3f;

    public int Order => 1;

    /// <summary>The first and the last two points stay, and so do all heights.</summary>
    // SPEED: compiled once and for good. Otherwise its long loop is compiled anew while it runs, in the middle of a frame.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Apply(FoundPath path)
    {
        List<Vector3> from = path.Points;
        if (from.Count < 4)
        {
            return;
        }

        List<Vector3> line = [.. from];
        float[] aside = new float[from.Count];
        for (int pass = 0; pass < Iterations; pass++)
        {
            for (int i = 1; i < from.Count - 2; i++)
            {
                // Where the line bends it pushes this point inward and its neighbours out.
                Vector3 bend = Vectors.Normalise(Vectors.Normalise(line[i - 1] - line[i]) + Vectors.Normalise(line[i + 1] - line[i]));
                Vector3 along = Vectors.Normalise(from[i + 2] - from[i]);
                float push = (bend.Z * along.X) - (bend.X * along.Z);
                aside[i] += push * IterationsStepLength;
                aside[i + 1] -= push * 0.2f;
                aside[i - 1] -= push * 0.2f;
            }

            for (int i = 1; i < from.Count - 2; i++)
            {
                aside[i] = aside[i].Clamp(-TrackWidth, TrackWidth);
                Vector3 along = Vectors.Normalise(from[i + 2] - from[i]);
                line[i] = new Vector3(from[i].X - (along.Z * aside[i]), from[i].Y, from[i].Z + (along.X * aside[i]));
            }
        }

        // A corner that a house stands on is not cut.
        for (int i = 1; i < line.Count - 1; i++)
        {
            if (PathFinder.Current is { } ground && !(ground.HasRoom(line[i - 1], line[i]) && ground.HasRoom(line[i], line[i + 1]) && ground.HasRoom(line[i], from[i + 1])))
            {
                line[i] = from[i];
            }
        }

        path.Points = line;
    }
}
