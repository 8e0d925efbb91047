using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Vantorra.Logic.Tutorial;

/// <summary>Shows films of one kind.</summary>
public interface ITutorialCGPlayer
{
    void Init();

    /// <summary>Where pictures appear that are not the scene itself.</summary>
    void SetRawImage(RawImage? rawImage);

    string GetCGPath(string videoName);

    GameTask PreloadCG(IReadOnlyList<string> cgPathList);

    void UnloadCG(IReadOnlyList<string> cgPathList);

    /// <summary>Ends with the film.</summary>
    GameTask PlayCG(string cgPath, bool autoHide, float maxTime);

    void ClearCG();
}
