using Tovan.Engine;
using Tovan.Engine.Behaviour;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Knows the behaviour trees of the computer drivers in a match.</summary>
public interface IAIManager
{
    /// <summary>Who is registered already stays.</summary>
    void AddAIAgent(int uid, BehaviourOwner owner);

    void RemoveAIAgent(int uid);

    Transform? GetAIAgentTransform(int uid);

    BehaviourOwner? GetAIAgent(int uid);
}
