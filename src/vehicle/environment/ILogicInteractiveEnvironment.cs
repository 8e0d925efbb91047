namespace Tovan.Vantorra.Car;

/// <summary>What cars can drive into and break.</summary>
public interface ILogicInteractiveEnvironment
{
    /// <param name="path">Location of an effect, with {0} for its name.</param>
    void SetEffectAssetPath(string path);
}
