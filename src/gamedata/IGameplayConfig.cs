using cfg;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Config;

/// <summary>The game's static data: the tables, and what lies where on the map of a mode (null where a map has none of it).</summary>
/// <remarks>It loads while the modules start, so nobody can read it before "Core_EnterGameSucceed".</remarks>
public interface IGameplayConfig
{
    PositionConfig? CarPackPositions(GameMode mode);

    PositionConfig? NeutralPositions(GameMode mode);

    PositionConfig? ShopPositions(GameMode mode);

    ShopBornPoints? ShopBornPositions(GameMode mode);

    PositionConfig? BornPositions(GameMode mode);

    BornABConfig? BornABConfig(GameMode mode);

    CarPackPOIConfig? CarPackPOIConfig(GameMode mode);

    NeutralPOIConfig? NeutralPOIConfig(GameMode mode);

    RewardPoints? RewardPointsConfig(GameMode mode);

    NeutralWayPointConfig? NeutralWayPointConfig { get; set; }

    /// <summary>Of the land that all maps show.</summary>
    Gorge[] Gorges { get; }

    Tables Tables { get; set; }

    CarConfigs CarConfigs { get; set; }

    RankLevelConfigs RankLevelConfigs { get; set; }

    CarEquipmentActives CarEquipmentActives { get; set; }

    /// <summary>Of all parts for cars, by id.</summary>
    Dictionary<int, CarEquipmentInfo> CarEquipmentInfos { get; set; }

    CarEquipmentEngines Engine { get; set; }

    CarEquipmentTransmissions Transmission { get; set; }

    CarEquipmentSteerings Steering { get; set; }

    CarEquipmentSuspensions Suspension { get; set; }

    CarEquipmentWheels Wheel { get; set; }

    /// <exception cref="DataFormatError">Names the file, the row and the field that is wrong.</exception>
    GameTask LoadConfig();
}
