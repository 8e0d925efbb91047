using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>Shows films of one kind.</summary>
public interface ITutorialCGPlayer
{
    string GetCGPath(string videoName);

    GameTask PreloadCG(IReadOnlyList<string> cgPathList);

    void UnloadCG(IReadOnlyList<string> cgPathList);

    /// <summary>Ends with the film.</summary>
    GameTask PlayCG(string cgPath, bool autoHide, float maxTime);

    void ClearCG();
}
