namespace SceneToolkit;

/// <summary>Called each frame with the frame's seconds.</summary>
public interface IOnUpdate
{
    void OnUpdate(float deltaTime);
}
