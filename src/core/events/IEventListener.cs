namespace Tovan.Core;

/// <summary>The untyped face of all listener objects.</summary>
public interface IEventListener;

/// <summary>An object that hears one type of event.</summary>
public interface IEventListener<in T> : IEventListener
{
    void On(T e);
}
