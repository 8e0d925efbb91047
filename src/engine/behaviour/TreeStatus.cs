namespace Tovan.Engine.Behaviour;

/// <summary>What a node of a behaviour tree answers to a tick.</summary>
public enum TreeStatus
{
    Running,
    Success,
    Failure,
}
