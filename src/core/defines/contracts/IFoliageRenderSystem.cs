using Tovan.Engine;

namespace Tovan.CoreDefines.Interfaces;

/// <summary>Draws the grass and flowers that are far too many to be scene objects. Distances are metres.</summary>
public interface IFoliageRenderSystem
{
    /// <summary>False when the file is there already.</summary>
    GameTask<bool> AddBinFileFoliageRenderData(string renderDataFile);

    void ClearFoliageRenderData();

    void SetDrawEnabled(bool enabled);

    bool GetDrawEnabled();

    /// <summary>From here on fewer plants are drawn.</summary>
    void SetSparseNearDistance(float distance);

    float GetSparseNearDistance();

    /// <summary>From here on the fewest.</summary>
    void SetSparseFarDistance(float distance);

    float GetSparseFarDistance();

    void SetDrawMaxDistance(float distance);

    float GetDrawMaxDistance();
}
