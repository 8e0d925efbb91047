namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>A hint of a match, from the time when its world is there to the end.</summary>
public interface IWeakGuide
{
    void Init();

    void Dispose();
}
