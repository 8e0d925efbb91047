namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Has something to do in each frame in which it shows.</summary>
public interface IUpdateWeakGuide
{
    void OnUpdate();
}
