using System.Numerics;

namespace Tovan.Vantorra.FoliageRenderSystem;

/// <summary>Gathers the plants of the patches in view, fewer with distance. It takes the first ones of a patch: whoever laid it out put them in the right order.</summary>
// SPEED: copying some thousand matrices takes a few dozen microseconds; handing them to other threads would take longer.
internal readonly struct CombineDrawBasedOnDistanceJob(Vector3 camPos, DrawOptions options, FoliageData[] foliageArray, List<Matrix4x4> output)
{
    public void Execute(int patch)
    {
        ref readonly FoliageData data = ref foliageArray[patch];
        if (data.localToWorldMtxs.Length == 0)
        {
            return;
        }

        float distance = Vector3.Distance(data.bounds.Centre, camPos);
        int step = distance <= options.sparseNearDistance ? 1 : distance < options.sparseFarDistance ? 2 : 4;
        output.AddRange(data.localToWorldMtxs.AsSpan(0, Math.Max(1, data.localToWorldMtxs.Length / step)));
    }
}
