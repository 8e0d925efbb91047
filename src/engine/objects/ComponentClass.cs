/*
 * Works out by reflection, and keeps per component type, which callbacks the type overrides and
 * the order numbers for step, frame and late frame. Callers come in through Of, which runs the
 * private constructor for a type it has not met and answers from the cache afterwards. The results
 * sit in get-only properties, so one instance can serve all components of its type.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Tovan.Engine.Physics;

namespace Tovan.Engine;

/// <summary>What the loop needs to know of a class of components: which callbacks it has and when they come.</summary>
internal sealed class ComponentClass
{
    private static readonly ConcurrentDictionary<Type, ComponentClass> s_known = new();

    private ComponentClass(Type type)
    {
        // A type with no such attribute, on itself or a base, gets the attribute's own default
        // orders.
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
        HasTriggerEntered = Overrides(type, "OnTriggerEntered", typeof(Collider));
        HasTriggerStayed = Overrides(type, "OnTriggerStayed", typeof(Collider));
        HasTriggerExited = Overrides(type, "OnTriggerExited", typeof(Collider));
        HasContactEntered = Overrides(type, "OnContactEntered", typeof(Contact));
        HasContactStayed = Overrides(type, "OnContactStayed", typeof(Contact));
        HasContactExited = Overrides(type, "OnContactExited", typeof(Contact));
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

    public bool HasTriggerEntered { get; }

    public bool HasTriggerStayed { get; }

    public bool HasTriggerExited { get; }

    public bool HasContactEntered { get; }

    public bool HasContactStayed { get; }

    public bool HasContactExited { get; }

    public static ComponentClass Of(Type type) => s_known.GetOrAdd(type, static t => new ComponentClass(t));

    /// <summary>
    /// GetMethod finds the most derived declaration, so a class that merely inherits an override
    /// from a base below Component counts too. Name and parameter types must match a non-public
    /// method exactly; otherwise the result is null and the constructor throws.
    /// </summary>
    private static bool Overrides(Type type, string method, params Type[] parameters) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.NonPublic, parameters)!.DeclaringType != typeof(Component);
}
