namespace Tovan.Core;

/// <summary>Moves from node to node, with named values that all nodes share. A node's name is the full name of its class.</summary>
public interface IStateMachine
{
    object? Owner { get; }

    /// <summary>Empty when there is none.</summary>
    string CurrentNode { get; }

    /// <summary>Empty when there is none.</summary>
    string PreviousNode { get; }

    void Update();

    /// <summary>Starts, or starts again, in a node; the node that was current is not told.</summary>
    void Run<TNode>() where TNode : IStateNode;

    void Run(Type entryNode);

    void Run(string entryNode);

    void AddNode<TNode>() where TNode : IStateNode, new();

    void AddNode(IStateNode stateNode);

    void ChangeState<TNode>() where TNode : IStateNode;

    void ChangeState(Type nodeType);

    void ChangeState(string nodeName);

    void SetBlackboardValue(string key, object? value);

    object? GetBlackboardValue(string key);
}
