using System.Xml.Linq;

namespace Tovan.Engine.Behaviour;

/// <summary>What a computer driver does, as a tree of tasks from a content file. Each driver runs a copy of its own.</summary>
public sealed class BehaviourTree : EngineObject
{
    private readonly XElement _content;
    private readonly TreeNode _root;

    private BehaviourTree(XElement content)
    {
        _content = content;
        _root = new TreeReader(this).Read(content);
    }

    public Blackboard Blackboard { get; } = new();

    /// <summary>Who runs it; set when it starts.</summary>
    public SceneObject Agent { get; internal set; } = null!;

    /// <exception cref="FormatException">The text is no tree, or names a task or member that does not exist.</exception>
    public static BehaviourTree Parse(string xml) => new(XElement.Parse(xml));

    /// <summary>The same tree afresh, with the variables of its file.</summary>
    public BehaviourTree Copy() => new(_content) { Name = Name };

    internal static void Register() => AssetTypes.Register(static file => Parse(file.ReadText()), extensions: ".tree");

    internal TreeStatus Tick() => _root.Tick();

    internal void Stop() => _root.Stop();
}
