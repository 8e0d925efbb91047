/*
 * Turns the XML of one behaviour tree into linked nodes and sets the tree's variables on the way.
 * Read stores the variables, then Make goes down from the single outermost node: composites and
 * repeats come back to Make for their children, while tasks get their attributes through
 * SetMembers. Nothing is caught here, so the first fault ends the whole reading with an exception.
 */
using System.Numerics;
using System.Xml.Linq;
using Tovan.Engine.Content;

namespace Tovan.Engine.Behaviour;

/// <summary>Builds the nodes of a tree from its file: lower-case elements lead others, capitalised ones are task classes.</summary>
internal sealed class TreeReader(BehaviourTree tree)
{
    /// <summary>The file's outermost element holds variables and one node.</summary>
    public TreeNode Read(XElement content)
    {
        // Variables come first because SetMembers hands the blackboard to parameters while the
        // nodes are being made.
        foreach (XElement variable in content.Elements("variable"))
        {
            AddVariable(variable);
        }

        return content.Elements().Where(static e => e.Name != "variable").ToArray() is [var root]
            ? Make(root)
            : throw new FormatException("a tree has one outermost node");
    }

    private void AddVariable(XElement element)
    {
        string name = (string?)element.Attribute("name") ?? throw new FormatException("a variable has no name");
        string? value = (string?)element.Attribute("value");
        switch ((string?)element.Attribute("type"))
        {
            case "bool": Set<bool>(); break;
            case "int": Set<int>(); break;
            case "float": Set<float>(); break;
            case "text": tree.Blackboard.Set(name, value ?? ""); break;
            case "vector": Set<Vector3>(); break;
            case var type: throw new FormatException($"variable '{name}' has the unknown type '{type}'");
        }

        // Without a value the variable starts at the default of its type: 0 for an int, false for
        // a bool.
        void Set<T>() where T : struct => tree.Blackboard.Set(name, value is null ? default : ContentValues.Parse<T>(value));
    }

    private TreeNode Make(XElement element)
    {
        // A repeat needs exactly one child, since Single throws on none or several; without
        // 'times' it gets 0. Any name but these four is looked up as a task class.
        TreeNode node = element.Name.LocalName switch
        {
            "sequence" => Fill(new SequenceNode(), element),
            "selector" => Fill(new SelectorNode(), element),
            "repeat" => new RepeatNode(Make(element.Elements().Single()), (int?)element.Attribute("times") ?? 0),
            "check" => SetMembers(new VariableCheck(), element),
            var name => SetMembers(MakeTask(name), element),
        };
        // Set after members and children, so a property setter called by SetMembers cannot use
        // Tree yet.
        node.Tree = tree;
        return node;
    }

    private static TreeNode MakeTask(string name)
    {
        Type type = ComponentNames.Find(name, typeof(TreeNode)) ?? throw new FormatException($"there is no task '{name}'");
        return (TreeNode)Activator.CreateInstance(type)!;
    }

    private TreeNode Fill(Composite composite, XElement element)
    {
        composite.Children.AddRange(element.Elements().Select(Make));
        return composite;
    }

    private TreeNode SetMembers(TreeNode task, XElement element)
    {
        foreach (XAttribute attribute in element.Attributes())
        {
            ContentMember member = ContentMember.Find(task.GetType(), attribute.Name.LocalName)
                ?? throw new FormatException($"{element.Name} has no '{attribute.Name}'");
            if (!typeof(IParameter).IsAssignableFrom(member.Type))
            {
                member.Set(task, ContentValues.Parse(member.Type, attribute.Value));
                continue;
            }

            // The member gets a parameter object of its own, which reads the text itself with the
            // blackboard at hand.
            IParameter parameter = (IParameter)Activator.CreateInstance(member.Type)!;
            parameter.Read(attribute.Value, tree.Blackboard);
            member.Set(task, parameter);
        }

        return task;
    }
}
