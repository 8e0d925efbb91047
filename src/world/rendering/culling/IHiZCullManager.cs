using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Leaves out streamed things that hide behind hills and houses.</summary>
public interface IHiZCullManager
{
    /// <summary>Reads the boxes of all things of a map. False when it was cancelled.</summary>
    /// <param name="worldSize">Metres along x and z.</param>
    /// <param name="zones">Metres along a zone's side, one for each name format.</param>
    GameTask<bool> PrepareMapData(string dataFileRootPath, (int X, int Z) worldSize, int[] zones, string[] assetNameFormats, Action<float>? progress);

    void ClearMapData();

    /// <summary>After drawing: takes the depth of this picture.</summary>
    void ExecuteDepthGenerate(Camera camera);

    /// <summary>Before drawing: hides what the last depth covers.</summary>
    void ExecuteCull(Camera camera);

    bool IsReady { get; }

    bool IsEnabled { get; set; }

    DepthReadBack? HiZDepthTexture { get; }

    bool IsCreateHiZRT { get; }

    int FrameNo { get; set; }
}
