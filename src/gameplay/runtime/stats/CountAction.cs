using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Counts flights, landings by their grade, broken springs and resets.</summary>
internal sealed class CountAction
{
    /// <summary>In the order in which they are told. Nobody counts hulls that touch the ground yet.</summary>
    private static readonly string[] s_actions = ["超过空中姿态门槛", "车壳着地", "悬挂崩坏", "落地", "杰出落地", "终极落地", "点击重置"];

    private readonly int[] nums = new int[s_actions.Length];

    public void Begin(CarController car)
    {
        Array.Clear(nums);
        car.OnCarRewind += CountReset;
        if (car.GetComponent<EvaluateSystem>() is { } landings)
        {
            landings.StartFly += CountFlight;
        }

        if (car.SceneObject.GetComponentInChildren<SpringCollapse>() is { } springs)
        {
            springs.OnSpringCollapsed += CountCollapse;
        }

        if (car.SceneObject.GetComponentInChildren<SuspensionSlow>() is { } suspension)
        {
            suspension.OnSuspensionSlowGrounded += CountLanding;
        }
    }

    public void End(CarController car)
    {
        car.OnCarRewind -= CountReset;
        if (car.GetComponent<EvaluateSystem>() is { } landings)
        {
            landings.StartFly -= CountFlight;
        }

        if (car.SceneObject.GetComponentInChildren<SpringCollapse>() is { } springs)
        {
            springs.OnSpringCollapsed -= CountCollapse;
        }

        if (car.SceneObject.GetComponentInChildren<SuspensionSlow>() is { } suspension)
        {
            suspension.OnSuspensionSlowGrounded -= CountLanding;
        }
    }

    public void Report(int uid, int pk_id, int type)
    {
        for (int i = 0; i < nums.Length; i++)
        {
            InGameTrackUtil.CountAction(uid, pk_id, type, s_actions[i], nums[i]);
        }
    }

    private void CountFlight() => nums[0]++;

    private void CountCollapse() => nums[2]++;

    /// <param name="slowValue">The part of the speed that the landing has left.</param>
    private void CountLanding(float slowValue) => nums[slowValue >= 0.95f ? 5 : slowValue >= 0.85f ? 4 : 3]++;

    private void CountReset() => nums[6]++;
}
