using System.Numerics;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Navigation;

namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>A decision: made at once, for other tasks to act on.</summary>
public abstract class ChooseTask : ActionTask
{
    protected Vector3 Here => Agent.Transform.Position;

    protected int AiId => Blackboard.Get<int>("AiId");

    /// <summary>False when there is nothing to choose.</summary>
    protected abstract bool Choose();

    protected sealed override void OnStart() => End(Choose());

    protected void GoTo(Vector3 place) => Blackboard.Set("CurDestination", place);

    /// <summary>Goes to one of many places. Nobody wants to arrive inside a house or a rock.</summary>
    protected void GoToOpenPlace(Func<Vector3> pick)
    {
        const int Tries = 12;
        Vector3 place = pick();
        for (int i = 1; i < Tries && PathFinder.Current?.IsOpen(place) == false; i++)
        {
            place = pick();
        }

        GoTo(place);
    }
}
