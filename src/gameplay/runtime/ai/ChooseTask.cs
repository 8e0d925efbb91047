using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>A decision: made at once, for other tasks to act on.</summary>
public abstract class ChooseTask : ActionTask
{
    protected Vector3 Here => Agent.Transform.Position;

    protected int AiId => Blackboard.Get<int>("AiId");

    protected RandomSource Chance => Agent.GetComponentInParent<RouteAIControl>() is { } driver ? driver.Chance : RandomSource.Shared;

    /// <summary>False when there is nothing to choose.</summary>
    protected abstract bool Choose();

    protected sealed override void OnStart() => End(Choose());

    protected void GoTo(Vector3 place) => Blackboard.Set("CurDestination", place);

    /// <summary>Goes to one of many places, rather to one that lies ahead: nobody drives to and fro. Nor does anybody want to arrive inside a house or a rock.</summary>
    protected void GoToOpenPlace(Func<Vector3> pick)
    {
        const int Tries = 12;
        const float Ahead = 0.6f;
        const float Open = 2;
        Vector3 best = default;
        float most = float.MinValue;
        for (int i = 0; i < Tries && most < Open + Ahead; i++)
        {
            Vector3 place = pick();
            float worth = Vector3.Dot(Vectors.Normalise(Vectors.Flat(place - Here)), Agent.Transform.Forward) + (PathFinder.Current?.IsOpen(place) == false ? 0 : Open);
            (best, most) = worth > most ? (place, worth) : (best, most);
        }

        GoTo(best);
    }
}
