namespace SceneToolkit;

/// <summary>Marks a singleton that is there only while the game is playing.</summary>
public interface IOnlyPlayingModelSingleton;
