/*
 * Connects names to the code that builds the meshes of this world. Install passes Register a name
 * and a lambda for each model; the lambda reads its settings from e by name through Value, with a
 * fallback for a setting that is not given, and calls the builder. The lambdas are static and
 * capture nothing, so what they build depends on e and the builders alone. The names of models and
 * settings are plain strings: the compiler does not notice when one changes here and not where it
 * is used.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using static Tovan.Engine.Picture.MeshRecipes;

[assembly: EnginePart<Tovan.Vantorra.World.Models.WorldModelsPart>]

namespace Tovan.Vantorra.World.Models;

/// <summary>Makes the recipes of what stands in the desert known.</summary>
internal sealed class WorldModelsPart : IEnginePart
{
    public static void Install()
    {
        // The fallback also fixes the type of the setting: 1 makes an int, 0.6f a float, false a
        // bool. Writing 1 for 1f would ask for another type.
        Register("Boulder", static e => Stones.Boulder(Value(e, "seed", 1), Value(e, "fineness", 4)));
        Register("Butte", static e => Stones.Butte(Value(e, "seed", 1)));
        // The fallback colours are arguments, so they are parsed on every call, even when e brings
        // its own.
        Register("Tuft", static e => Plants.Tuft(
            Value(e, "seed", 1), Value(e, "blades", 34), Value(e, "height", 0.6f), Value(e, "root", Colour.Parse("#8A6A35")), Value(e, "tip", Colour.Parse("#D9B365")), Value(e, "spread", 0.75f)));
        Register("Bird", static _ => Plants.Bird());
        Register("Cactus", static _ => Plants.Cactus());
        Register("FuelStop", static _ => Buildings.FuelStop());
        Register("WaterTower", static _ => Buildings.WaterTower());
        Register("Pole", static _ => Buildings.Pole());
        // Registered apart from the workshop, because the two are separate meshes. Both have their
        // origin in the middle of the floor, so they fit when placed at the same point.
        Register("Turntable", static _ => Workshop.Turntable());
        // Angles in degrees that decide where the roof's hole lies. They have to agree with the
        // sun of the scene, or its light misses the turntable.
        Register("Workshop", static e => Workshop.Build(Value(e, "sunPitch", 50f), Value(e, "sunHeading", -22f)));
        Register("Flowers", static e => Plants.Flowers(Value(e, "seed", 1), Value(e, "stems", 6), Value(e, "height", 0.4f)));
        Register("House", static e => Houses.Build(Value(e, "kind", 0)));
        Register("Tower", static _ => Settlement.Tower());
        Register("Stall", static e => Market.Stall(Value(e, "kind", 0)));
        // The builder knows kinds 0 to 3. Another number is no error: it gives a plain wall
        // without extras.
        Register("Wall", static e => Yards.Wall(Value(e, "kind", 0)));
        Register("Crates", static e => Market.Crates(Value(e, "kind", 0)));
        Register("Handcart", static e => Market.Handcart(Value(e, "kind", 0)));
        // The kind changes the near mesh only; the coarser level is shared by the washing lines.
        Register("WashingLine", static e => Yards.WashingLine(Value(e, "kind", 0)));
        Register("Paving", static _ => Yards.Paving());
        // Kind 0 bears red fruit and other kinds bear blossom; the kind also shifts which rows are
        // dark and how high the plants stand.
        Register("Garden", static e => Yards.Garden(Value(e, "kind", 0)));
        Register("Garland", static e => Streets.Garland(Value(e, "kind", 0)));
        Register("ShadeCloth", static e => Streets.ShadeCloth(Value(e, "kind", 0)));
        Register("GateTower", static _ => Streets.GateTower());
        Register("GateArch", static _ => Streets.GateArch());
        Register("Jars", static _ => Market.Jars());
        Register("Carpets", static _ => Market.Carpets());
        Register("Planter", static _ => Yards.Planter());
        Register("Well", static _ => Yards.Well());
        Register("Container", static e => Settlement.Container(Value(e, "kind", 0)));
        Register("Tent", static _ => Settlement.Tent());
        Register("Billboard", static e => Roadside.Billboard(Value(e, "kind", 0)));
        Register("Fence", static _ => Roadside.Fence());
        Register("BendSign", static e => Roadside.BendSign(Value(e, "isToRight", false)));
        Register("WreckedCar", static _ => Settlement.WreckedCar());
        Register("Ramp", static _ => Roadside.Ramp());
        Register("Bridge", static _ => Roadside.Bridge());
        Register("Pier", static _ => Roadside.Pier());
        Register("Wire", static _ => Roadside.Wire());
        // The three models of Trees take no settings: their seeds are fixed, so variety has to
        // come from how they are placed and turned.
        Register("Acacia", static _ => Trees.Acacia());
        Register("Snag", static _ => Trees.Snag());
        Register("Scrub", static _ => Trees.Scrub());
        Register("Palm", static e => Plants.Palm(Value(e, "seed", 1)));
        Register("Mast", static _ => Settlement.Mast());
        Register("Arch", static e => Stones.Arch(Value(e, "seed", 1)));
        Register("Spire", static e => Stones.Spire(Value(e, "seed", 1)));
        Register("Tube", static e => Prizes.Tube(
            Value(e, "segments", 24), Value(e, "radius", 1f), Value(e, "bottom", 0f), Value(e, "height", 1f), Value(e, "footAlpha", 1f), Value(e, "topAlpha", 0f), Value(e, "storeys", 1)));
        Register("Stand", static _ => Prizes.Stand());
        Register("StandLamps", static _ => Prizes.StandLamps());
        Register("Crate", static _ => Prizes.Crate());
        Register("Drone", static _ => Prizes.Drone());
        Register("Shop", static _ => Prizes.Shop());
        Register("ShopLamps", static _ => Prizes.ShopLamps());
        Register("Flag", static _ => Prizes.Flag());
        Register("Loot", static _ => Prizes.Loot());
        Register("Chest", static _ => Prizes.Chest());
        Register("Coin", static e => Prizes.Coin(Value(e, "sides", 10)));
        Register("Floor", static e => Playground.Floor(Value(e, "width", 20f), Value(e, "length", 20f), Value(e, "apron", 4f), Value(e, "colour", Colour.Parse("#9C948A"))));
        Register("Disc", static e => Playground.Disc(Value(e, "corners", 24)));
        // The type is written out because an empty collection expression has none from which it
        // could be inferred. Without the setting, Lines gets an empty array.
        Register("Lines", static e => Playground.Lines(Value<Vector4[]>(e, "lines", []), Value(e, "width", 0.3f)));
        Register("Pin", static _ => Playground.Pin());
        Register("Ball", static _ => Playground.Ball());
        Register("Goal", static e => Playground.Goal(Value(e, "width", 14f), Value(e, "height", 5f), Value(e, "depth", 3f)));
        // Shares its fallback width of 14 with Goal, but is a metre higher and has no depth.
        Register("Gate", static e => Playground.Gate(Value(e, "width", 14f), Value(e, "height", 6f), Value(e, "isChequered", false)));
        Register("Portal", static e => Playground.Portal(Value(e, "radius", 5.6f), Value(e, "middle", 3.7f)));
        Register("SpeedTrap", static _ => Playground.SpeedTrap());
        Register("ParkingSign", static _ => Playground.ParkingSign());
        Register("LotLamps", static e => Playground.LotLamps(Value(e, "width", 3.6f), Value(e, "length", 6.4f)));
        Register("Loop", static e => Playground.Loop(Value(e, "length", 120f), Value(e, "width", 9f)));
    }
}
