namespace SceneToolkit;

/// <summary>Marks the toolkit's event classes.</summary>
public interface IEvent;
