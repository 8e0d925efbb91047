using System.Collections.Concurrent;
using System.Reflection;

namespace Tovan.Engine;

/// <summary>What the loop needs to know of a class of components: which callbacks it has and when they come.</summary>
internal sealed class ComponentClass
{
    private static readonly ConcurrentDictionary<Type, ComponentClass> s_known = new();

    private ComponentClass(Type type)
    {
        CallbackOrderAttribute order = type.GetCustomAttribute<CallbackOrderAttribute>(inherit: true) ?? new();
        StepOrder = order.Step;
        FrameOrder = order.Frame;
        LateOrder = order.Late;
        HasStarted = Overrides(type, "OnStarted");
        HasStep = Overrides(type, "OnPhysicsStep");
        HasFrame = Overrides(type, "OnFrame");
        HasLate = Overrides(type, "OnLateFrame");
        HasParentChanged = Overrides(type, "OnParentChanged");
        HasChildrenChanged = Overrides(type, "OnChildrenChanged");
    }

    public int StepOrder { get; }

    public int FrameOrder { get; }

    public int LateOrder { get; }

    public bool HasStarted { get; }

    public bool HasStep { get; }

    public bool HasFrame { get; }

    public bool HasLate { get; }

    public bool HasParentChanged { get; }

    public bool HasChildrenChanged { get; }

    public static ComponentClass Of(Type type) => s_known.GetOrAdd(type, static t => new ComponentClass(t));

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}
