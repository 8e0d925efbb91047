using System.Globalization;
using System.Numerics;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.Network;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Words to the own team with one press: what there is to say, and the sending with its pause.</summary>
public static class QuickMessageUtil
{
    private const char Separator = '|';
    private const string NotYet = "QuickMessageBox.cs_1";
    private const string CarPackOfLevel = "QuickMessageBox.cs_2";
    private const string RivalAtPlace = "QuickMessageBox.cs_5";

    /// <summary>By id. A bubble of colour 1 is calm, one of 2 is urgent.</summary>
    private static readonly Dictionary<QuickMessageId, Row> s_catalogue = new()
    {
        [QuickMessageId.CarPack] = new("QuickMessageBox.cs_3", 10, 3, 1, "_1_"),
        [QuickMessageId.Assemble] = new("QuickMessageBox.cs_4", 5, 3, 1, "_2_"),
        [QuickMessageId.SpotEnemy] = new("QuickMessageBox.cs_6", 5, 3, 2, "_3_"),
        [QuickMessageId.AttackEnemy] = new("QuickMessageBox.cs_7", 5, 3, 2, "_4_"),
        [QuickMessageId.JoinMyPK] = new("QuickMessageBox.cs_8", 5, 3, 2, "_5_"),
        [QuickMessageId.LeaveMyPK] = new("QuickMessageBox.cs_9", 5, 3, 2, "_6_"),
        [QuickMessageId.Retreat] = new("QuickMessageBox.cs_10", 3, 3, 1, "_7_"),
        [QuickMessageId.Thanks] = new("QuickMessageBox.cs_11", 3, 3, 1, "_9_"),
        [QuickMessageId.Received] = new("QuickMessageBox.cs_12", 3, 3, 1, "_10_"),
        [QuickMessageId.ResurrectMe] = new("QuickMessageBox.cs_13", 3, 10, 1, "_8_"),
    };

    private static readonly Dictionary<int, (int Position, int Level)> s_shownCarPacks = [];

    // Seconds.
    private static double s_readyAt;
    private static float s_cooldown;

    static QuickMessageUtil() => FrameLoop.Resetting += static () => s_cooldown = 0;

    /// <summary>Rivals that the player can see. The bar of fitting messages keeps it.</summary>
    public static List<ICar> InSightEnemies { get; } = [];

    /// <summary>Whether one can say such a thing; what other players send may be anything.</summary>
    public static bool IsMessage(QuickMessageId messageId) => s_catalogue.ContainsKey(messageId);

    public static void SendQuickMessage(QuickMessageId messageId)
    {
        if (Cooldown() > 0)
        {
            Tip.Show(Texts.Of(NotYet));
            return;
        }

        if (DataUtils.MyData is { } self)
        {
            GameLogicConnection.Inst?.RequestOpaqueAction(
                OpaqueActionModel.Write(DataType.QuickMessage, new OpaqueActionModel.QuickMessage(self.Team, self.Index, self.Uid, (int)messageId, ExtraOf(messageId))),
                () =>
                {
                    s_cooldown = GetMessageCD(messageId);
                    s_readyAt = Clock.Time + s_cooldown;
                });
        }
    }

    /// <summary>The part of the pause that is left, 0 when one may speak again.</summary>
    public static float Cooldown() => s_cooldown <= 0 ? 0 : (float)Math.Clamp((s_readyAt - Clock.Time) / s_cooldown, 0, 1);

    public static string GetMessageString(QuickMessageId messageId, string? extra)
    {
        string[] parts = (extra ?? "").Split(Separator);
        return messageId switch
        {
            QuickMessageId.CarPack when parts is [nameof(QuickMessageId.CarPack), _, var level, ..] && int.TryParse(level, NumberStyles.None, CultureInfo.InvariantCulture, out int number) =>
                Texts.Of(CarPackOfLevel, number),
            QuickMessageId.SpotEnemy when parts.Length > 1 && parts[0] == nameof(QuickMessageId.SpotEnemy) => Texts.Of(RivalAtPlace),
            _ => Texts.Of(RowOf(messageId).Term),
        };
    }

    /// <summary>Seconds for which it stands over the car.</summary>
    public static float GetMessageDuration(QuickMessageId messageId) => RowOf(messageId).Duration;

    /// <summary>Seconds until the next one.</summary>
    public static float GetMessageCD(QuickMessageId messageId) => RowOf(messageId).Cooldown;

    public static int GetMessageColor(QuickMessageId messageId) => s_catalogue.TryGetValue(messageId, out Row row) ? row.Colour : 1;

    /// <summary>None for what cannot be said.</summary>
    public static string? GetMessageVoice(QuickMessageId messageId)
    {
        if (!s_catalogue.TryGetValue(messageId, out Row row))
        {
            return null;
        }

        string language = (Kernel.Inst.GetModule<ITranslateManager>()?.CurrentLanguageCode ?? "en").ToUpperInvariant();
        return $"event:/Vocals/{language}/QuickPhrase/QuickPhrase{row.Voice}{language}";
    }

    private static Row RowOf(QuickMessageId messageId) =>
        s_catalogue.TryGetValue(messageId, out Row row) ? row : throw new ArgumentOutOfRangeException(nameof(messageId), messageId, "Nobody can say this.");

    /// <summary>A new match begins: nothing of the last one counts.</summary>
    internal static void Reset()
    {
        InSightEnemies.Clear();
        s_shownCarPacks.Clear();
        s_cooldown = 0;
    }

    internal static void OnShowCarPackWaypointUI((bool Shown, int Key, int Position, int Level) marker)
    {
        if (marker.Shown)
        {
            s_shownCarPacks[marker.Key] = (marker.Position, marker.Level);
        }
        else
        {
            s_shownCarPacks.Remove(marker.Key);
        }
    }

    /// <summary>Where the thing is that one speaks of.</summary>
    private static string ExtraOf(QuickMessageId messageId)
    {
        if (messageId == QuickMessageId.CarPack && s_shownCarPacks.Count > 0)
        {
            (int position, int level) = s_shownCarPacks.Values.Last();
            return string.Create(CultureInfo.InvariantCulture, $"{messageId}{Separator}{position}{Separator}{level}");
        }

        if (messageId == QuickMessageId.SpotEnemy && NearestEnemy() is { } place)
        {
            return string.Create(CultureInfo.InvariantCulture, $"{messageId}{Separator}{place.X}{Separator}{place.Y}{Separator}{place.Z}");
        }

        return "";
    }

    private static Vector3? NearestEnemy()
    {
        Vector3 own = CarManager.Instance?.selfPlayerView?.Pos() ?? default;
        Vector3? nearest = null;
        foreach (ICar car in InSightEnemies)
        {
            if (car is Component { IsDestroyed: false } body && (nearest is null || Vector3.Distance(body.Transform.Position, own) < Vector3.Distance(nearest.Value, own)))
            {
                nearest = body.Transform.Position;
            }
        }

        return nearest;
    }

    /// <param name="Duration">Seconds in the bubble.</param>
    /// <param name="Cooldown">Seconds until one may speak again.</param>
    private readonly record struct Row(string Term, float Duration, float Cooldown, int Colour, string Voice);
}
