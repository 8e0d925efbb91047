/*
 * Finds nodes by the full name of their runtime class; the generic and Type overloads of Run and
 * ChangeState end in the string versions. AddNode registers a node, Run enters the first one,
 * ChangeState leaves the current node for another, and Update drives whichever is current. Nodes
 * reach the shared blackboard through the machine handed to OnCreate.
 */
namespace Tovan.Core;

/// <summary>A flat state machine whose states are objects, one of each class.</summary>
public sealed class StateMachine(object? owner = null) : IStateMachine
{
    private const int ExpectedEntries = 100;

    private readonly Dictionary<string, object?> _blackboard = new(ExpectedEntries);
    private readonly Dictionary<string, IStateNode> _nodes = new(ExpectedEntries);
    private IStateNode? _curNode;
    private IStateNode? _preNode;
    private IStateNode? _nextNode;
    private bool _isExiting;

    public object? Owner { get; } = owner;

    public string CurrentNode => NameOf(_curNode);

    public string PreviousNode => NameOf(_preNode);

    public void Update() => _curNode?.OnUpdate();

    public void Run<TNode>() where TNode : IStateNode => Run(typeof(TNode));

    public void Run(Type entryNode) => Run(entryNode.FullName!);

    public void Run(string entryNode)
    {
        // Both fields take the same node, so after a start PreviousNode equals CurrentNode; an
        // unknown name empties both before the exception.
        _curNode = _preNode = _nodes.GetValueOrDefault(entryNode);
        if (_curNode is null)
        {
            throw new InvalidOperationException("Not found entry node: " + entryNode);
        }

        _curNode.OnEnter();
    }

    public void AddNode<TNode>() where TNode : IStateNode, new() => AddNode(new TNode());

    public void AddNode(IStateNode stateNode)
    {
        ArgumentNullException.ThrowIfNull(stateNode);
        string name = NameOf(stateNode);
        if (_nodes.ContainsKey(name))
        {
            Core.Log.Error("State node already existed : " + name);
            return;
        }

        // OnCreate runs before the node is registered, so if it throws, the name stays free.
        stateNode.OnCreate(this);
        _nodes.Add(name, stateNode);
    }

    public void ChangeState<TNode>() where TNode : IStateNode => ChangeState(typeof(TNode));

    public void ChangeState(Type nodeType) => ChangeState(nodeType.FullName!);

    public void ChangeState(string nodeName)
    {
        if (string.IsNullOrEmpty(nodeName))
        {
            throw new ArgumentNullException(nameof(nodeName));
        }

        if (!_nodes.TryGetValue(nodeName, out IStateNode? next))
        {
            Core.Log.Error("Can not found state node : " + nodeName);
            return;
        }

        if (_isExiting)
        {
            // The node that is being left wants to go elsewhere: the last wish counts, and it is left only once.
            _nextNode = next;
            return;
        }

        _preNode = _curNode;
        _nextNode = next;
        _isExiting = true;
        try
        {
            _curNode?.OnExit();
        }
        finally
        {
            // Cleared even when OnExit throws; left set, it would keep later ChangeState calls
            // from switching.
            _isExiting = false;
        }

        // Reads the field, not the local, because OnExit may have replaced it: on the way from A
        // to B, a call for C inside A's OnExit enters C and skips B.
        _curNode = _nextNode;
        _curNode.OnEnter();
    }

    public void SetBlackboardValue(string key, object? value) => _blackboard[key] = value;

    public object? GetBlackboardValue(string key) => _blackboard.GetValueOrDefault(key);

    private static string NameOf(IStateNode? node) => node?.GetType().FullName ?? "";
}
