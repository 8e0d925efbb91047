/*
 * Seeks a path to a random target, moves along it in a fixed time, and begins again from where it
 * ended. One flag covers both search and movement, so OnFrame starts nothing new meanwhile.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Navigation;

namespace Tovan.Stage.Paths;

/// <summary>Goes from one random place of the land to the next for ever.</summary>
public sealed class TestPathFinding : Component
{
    private const int Reach = 3000;
    private const float Height = 105;

    /// <summary>Seconds for each way, however long it is.</summary>
    public float MoveDuration = 8;

    private PathSeeker _seeker = null!;
    private bool _isSeeking;

    protected override void OnStarted() => _seeker = SceneObject.GetOrAddComponent<PathSeeker>();

    protected override void OnFrame()
    {
        if (!_isSeeking)
        {
            // Set before the search, so that Go can clear it even if it is called at once.
            _isSeeking = true;
            _seeker.Search(Transform.Position, RandomTargetPos(), Go);
        }
    }

    private static Vector3 RandomTargetPos() => new(RandomSource.Shared.Range(-Reach, Reach), Height, RandomSource.Shared.Range(-Reach, Reach));

    private void Go(FoundPath path)
    {
        if (path.HasError)
        {
            // The next frame tries another random target.
            _isSeeking = false;
            return;
        }

        Transform.TweenLocalPath([.. path.Points], MoveDuration).OnEnd(() => _isSeeking = false);
    }
}
