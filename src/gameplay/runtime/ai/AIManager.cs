using Tovan.Engine;
using Tovan.Engine.Behaviour;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The computer drivers of a match by uid. They belong to their cars.</summary>
public sealed class AIManager : IAIManager, IMatchService
{
    private readonly Dictionary<int, BehaviourOwner> _agents = [];

    public void AddAIAgent(int uid, BehaviourOwner owner)
    {
        // A car that is gone must not keep the seat of the next one.
        if (GetAIAgent(uid) is null)
        {
            _agents[uid] = owner;
        }
    }

    public void RemoveAIAgent(int uid) => _agents.Remove(uid);

    public void RemoveAllAIAgents() => _agents.Clear();

    public Transform? GetAIAgentTransform(int uid) => GetAIAgent(uid)?.Transform;

    public BehaviourOwner? GetAIAgent(int uid) => _agents.GetValueOrDefault(uid) is { IsDestroyed: false } owner ? owner : null;

    public void OnStartGame(PlayManager match) => match.AIManager = this;

    public void OnGameExit(PlayManager match)
    {
        RemoveAllAIAgents();
        match.AIManager = null;
    }
}
