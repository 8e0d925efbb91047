using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Enums;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Enums;
using Tovan.Vantorra.Network;
using Vantorra.Logic.Debug.Runtime;
using VantorraV2;
using VantorraV2.Debug;
using VantorraV2.Http.PeripheralSystem.Debug;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.Debug;

/// <summary>Brings cars of a match together, and changes the own one.</summary>
internal static class MatchTools
{
    /// <summary>Metres above all land.</summary>
    private const float DropHeight = 300;

    /// <summary>None while there is none that physics moves.</summary>
    public static CarController? OwnCar => DataUtils.MyData?.GetCar() as CarController;

    /// <summary>In battles the gold that buys things there, else coins of the account.</summary>
    public static void AddCoins(int number)
    {
        if (GameLogicConnection.Inst is not null && DataUtils.GameMode is not (GameMode.Undefined or GameMode.FreeRoam))
        {
            GMCommandLine.Send(EGMCommand.AddGold, number);
            return;
        }

        DebugDataManager.Inst.ReqAddCoin(
            new AddCoinCs { Coin = number },
            _ =>
            {
                Tip.Show($"{number:+0;-0} coins");
                GameLogicConnection.Inst?.RequestReloadUserInfo(null, null);
            },
            static (code, _, _) => Tip.Show($"The server gives no coins: {code}"));
    }

    /// <param name="text">A car's id for the own player; "team seat car" or "uid - car" for another one.</param>
    public static void ChangeCar(string text)
    {
        string[] parts = text.Split(' ', StringSplitOptions.TrimEntries);
        int[] numbers = [.. parts.Select(static part => int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : -1)];
        if (numbers.Contains(-1))
        {
            return;
        }

        switch (numbers)
        {
            case [var car]:
                GMCommandLine.Send(EGMCommand.ChangeVehicle, car);
                break;
            case [var team, var seat, var car, ..] when (DataUtils.GetPlayerByPid(new Pid(team, seat)) ?? DataUtils.GetPlayer(team)) is { } player:
                GMCommandLine.Send(EGMCommand.ChangeVehicle, car, player.Uid);
                break;
        }
    }

    /// <summary>Dents need somebody who counts them.</summary>
    public static void EnableVehicleDamage(bool enable)
    {
        if (OwnCar is { } car)
        {
            car.CarComponents.VehicleDamageConfig.Enabled = enable;
            car.SceneObject.GetOrAddComponent<VehicleDamageController>();
        }
    }

    public static void MoveAIToFront()
    {
        if (PickComputer()?.Transform() is { } other && CarManager.Instance?.Car is { } car)
        {
            other.Position = car.LogicTransform.Position + new Vector3(0, 0, 5);
        }
    }

    /// <summary>Drops the own car just before the goal of its race.</summary>
    public static async GameTask Call()
    {
        if (Goal() is { } goal)
        {
            await Move(new Vector3(goal.X, DropHeight, goal.Z - 50));
        }
    }

    /// <summary>Sets the own car beside one that the machine drives.</summary>
    public static async GameTask MoveToAI()
    {
        if (PickComputer() is { } other)
        {
            Vector3 place = other.Pos();
            await Move((place == default ? other.NetPos() : place) + new Vector3(0, 3, 5));
        }
    }

    private static PlayerView? PickComputer()
    {
        PlayerView[] free = [.. CarManager.Instance?.otherPlayers.Values.Where(static view => view.Data().IsRobot && view.IsIdle()) ?? []];
        return free.Length == 0 ? null : free[RandomSource.Shared.Range(0, free.Length)];
    }

    private static Vector3? Goal()
    {
        FinalDuelInfoModelData? final = DataUtils.finalDuelData is { } race && race.State != (int)FinalState.FinalStateUndefined ? race : null;
        if (DataUtils.GameMode.ToPlayMode() == PlayMode.Solo)
        {
            return PlayManager.Ins?.view.selfDuelView?.GoalPoint ?? final?.GetTargetPos();
        }

        return DataUtils.MyData switch
        {
            { } self when self.InFinalPK() => final?.GetTargetPos(),
            { } self when self.InPK() => PlayManager.Ins?.GetPKMatchInfoModelData(self.Uid)?.GetTargetPos(),
            _ => null,
        };
    }

    /// <summary>Physics lets go of a car that is switched off, and takes it up again where it stands then.</summary>
    private static async GameTask Move(Vector3 place)
    {
        if (CarManager.Instance?.Car is not { } car)
        {
            return;
        }

        SceneObject moved = car.LogicTransform.SceneObject;
        moved.SetActive(false);
        await GameTask.NextFrame();
        if (!moved)
        {
            return;
        }

        moved.Transform.Position = place;
        await GameTask.NextFrame();
        if (moved)
        {
            moved.SetActive(true);
        }
    }
}
