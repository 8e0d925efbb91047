using System.Numerics;
using System.Text.Json;
using cfg;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.Car.Models;

namespace Tovan.Stage.Scenes;

/// <summary>All cars side by side on the sand, then each alone, turning. With VIEWS it takes pictures instead: CARS="1,10" VIEWS="target,front,side,rear,chase,far,card,line" WIDTH=1280 OUT=folder. Without CARS all of them; a card has a transparent ground. DENTED=1 drives each against a wall first.</summary>
/// <remarks>The cards are the cars' pictures in garage, shop and match: VIEWS=card WIDTH=640 OUT=content/interface/cars writes them anew.</remarks>
public sealed class Cars : StageScene
{
    /// <summary>Numbers of all models in the table, by their level.</summary>
    private static IEnumerable<string> All => new CarConfigs(JsonElement.Parse(Assets.ReadText("tables/car_configs")!)).DataList
        .OrderBy(static car => car.CarLevel).Select(static car => $"{int.Parse(car.CarUiPath.Split('_')[^1])}");

    public override void Build() => new SceneObject("Photographer").AddComponent<Photographer>();

    private sealed class Photographer : Component
    {
        private const double CrashSeconds = 1.6;

        private readonly Queue<(string Car, string View)> _wanted = [];
        private readonly string _folder = Directory.CreateDirectory(Environment.GetEnvironmentVariable("OUT") ?? ".").FullName;
        private readonly Dictionary<string, CarView> _cars = [];
        private readonly Dictionary<string, float> _widths = [];
        private readonly Dictionary<CarView, CarController> _crashed = [];
        private Land _land = null!;
        private Vector2 _place;
        private RenderTexture _picture = null!;
        private byte[]? _onNothing;
        private Camera _camera = null!;
        private SceneObject _ground = null!;
        private int _frame = -12;
        private double _crashEnds;
        private bool _isShow;

        protected override void OnStarted()
        {
            string[] names = Environment.GetEnvironmentVariable("CARS")?.Split(',') ?? [.. All];
            string[] views = (Environment.GetEnvironmentVariable("VIEWS") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries);
            int width = int.Parse(Environment.GetEnvironmentVariable("WIDTH") ?? "1280");
            foreach (string name in names)
            {
                string file = $"Car_{int.Parse(name):00}";
                SceneObject car = SceneObject.Instantiate(Assets.Load<SceneObject>($"cars/View/{file}/{file}_View")!);
                _cars[name] = car.GetComponent<CarView>()!;
                _widths[name] = Report(name);
                foreach (string view in views.Where(static v => v != "line"))
                {
                    _wanted.Enqueue((name, view));
                }
            }

            if (views.Contains("line"))
            {
                _wanted.Enqueue(("all", "line"));
            }

            _isShow = views.Length == 0;
            if (Environment.GetEnvironmentVariable("DENTED") is not null)
            {
                foreach (string name in names)
                {
                    Crash(name);
                }

                _crashEnds = Clock.Time + CrashSeconds;
            }

            _land = Assets.Load<Land>("lands/Desert")!;
            _place = FlatPlace();
            _ground = StageLand.Add(_land, new Vector3(26, 226, 0)).SceneObject;
            _picture = new RenderTexture(width, width * 9 / 16);
            SceneObject eye = new("Camera") { Tag = "MainCamera" };
            _camera = eye.AddComponent<Camera>();
            _camera.Target = _picture;
            _camera.Transform.Position = new Vector3(_place.X, _land.HeightAt(_place.X, _place.Y) + 2, _place.Y - 8);
        }

        protected override void OnLateFrame()
        {
            if (_isShow)
            {
                Show((float)Clock.Time);
                return;
            }

            // The ground is built, and walls are hit, while the first frames pass.
            if (_wanted.Count == 0 || (_crashed.Count > 0 && Clock.Time < _crashEnds) || _frame++ < 0)
            {
                return;
            }

            (string name, string view) = _wanted.Peek();
            if (_frame == 1)
            {
                Aim(name, view);
            }
            else if (_frame == (view == "line" ? 14 : 4))
            {
                if (view == "card" && _onNothing is null)
                {
                    _onNothing = _picture.ReadPixels();
                    _camera.Background = Colour.White;
                    _frame = 1;
                    return;
                }

                string file = view == "card" ? $"Car_{int.Parse(name):00}" : $"{name}-{view}";
                File.WriteAllBytes(Path.Combine(_folder, $"{file}.png"), _onNothing is null ? _picture.EncodePng() : AddShadow(_onNothing, _picture.ReadPixels()).EncodePng());
                _onNothing = null;
                _wanted.Dequeue();
                _frame = 0;
                if (_wanted.Count == 0)
                {
                    Console.WriteLine("All pictures are taken.");
                    App.Quit();
                }
            }
        }

        /// <summary>A shadow darkens what it lies on, so it can only be seen on a white ground.</summary>
        private Texture AddShadow(byte[] onNothing, byte[] onWhite)
        {
            const int alpha = 3;
            float white = onWhite[0];
            for (int i = 0; i < onNothing.Length; i += 4)
            {
                if (onNothing[i + alpha] == 0)
                {
                    onNothing[i + alpha] = (byte)(255 * (1 - MathF.Min(1, onWhite[i] / white)));
                }
            }

            return new Texture(_picture.Width, _picture.Height, onNothing);
        }

        /// <returns>The room that it takes in the line.</returns>
        private static float Report(string name)
        {
            CarModel car = CarArt.ModelOf(int.Parse(name))!;
            int[] levels = [.. Enumerable.Range(0, car.Levels.Count).Select(level => (car.Levels[level].Values.Sum(static p => p.IndexCount)
                + car.Wheels.Sum(w => level == 0 ? w.Mesh.IndexCount : w.Mesh.Coarser[level - 1].IndexCount)) / 3)];
            Vector3 size = car.Bounds.Size;
            Console.WriteLine($"{name,2}: {string.Join(" / ", levels)} triangles; {size.X:0.0} x {size.Y:0.0} x {size.Z:0.0} m; {string.Join(' ', car.Levels[0].Select(static p => $"{p.Key}:{p.Value.IndexCount / 3}"))}");
            return (size.X * 0.79f) + (size.Z * 0.6f) - 0.55f;
        }

        /// <summary>Near the start, where the whole line can stand level.</summary>
        private Vector2 FlatPlace()
        {
            Vector2 best = default;
            float least = float.MaxValue;
            for (int i = 0; i < 900; i++)
            {
                Vector2 at = new(-300 + (i % 30 * 20), 50 + (i / 30 * 20));
                if (_land.Roads.Nearest(at.X, at.Y).Distance < 36)
                {
                    continue;
                }

                float low = float.MaxValue;
                float high = float.MinValue;
                for (int j = 0; j < 35; j++)
                {
                    float y = _land.HeightAt(at.X - 21 + (j % 7 * 7), at.Y - 12 + (j / 7 * 6));
                    (low, high) = (MathF.Min(low, y), MathF.Max(high, y));
                }

                if (high - low < least)
                {
                    (least, best) = (high - low, at);
                }
            }

            return best;
        }

        /// <summary>For whoever looks on: five seconds of the line, then four of each car.</summary>
        private void Show(float time)
        {
            const float lineSeconds = 5;
            const float carSeconds = 4;
            int turn = (int)((time - lineSeconds) / carSeconds);
            _camera.Target = null;
            if (time < lineSeconds)
            {
                Aim("all", "line");
                return;
            }

            string name = _cars.Keys.ElementAt(turn % _cars.Count);
            Aim(name, "target");
            Stand(_cars[name], _place, time * 60);
        }

        private void Aim(string name, string view)
        {
            _ground.SetActive(view != "card");
            _camera.Clear = view == "card" ? CameraClear.Colour : CameraClear.Sky;
            _camera.Background = Colour.Clear;
            float x = _widths.Values.Sum() / 2;
            foreach ((string other, CarView car) in _cars)
            {
                car.SceneObject.SetActive(view == "line" || other == name);
                if (car.SceneObject.ActiveSelf)
                {
                    car.SetLOD(view == "far" ? 2 : 0);
                }

                if (view == "line")
                {
                    // Each shows the camera the same side.
                    x -= _widths[other] / 2;
                    Stand(car, _place + new Vector2(x, 0), -38 - (MathF.Atan2(x, 55) * MathEx.RadiansToDegrees));
                    x -= _widths[other] / 2;
                }
                else if (other == name)
                {
                    Stand(car, _place, 0);
                }
            }

            (Vector3 from, Vector3 at, float angle) = view switch
            {
                "line" => (new Vector3(0, 4.2f, 55), new Vector3(0, 1.6f, 0), 33f),
                "target" => (new Vector3(4.3f, 1.5f, 5.6f) * (name == "6" ? 1.25f : 1), new Vector3(0, name == "6" ? 1.1f : 0.85f, 0), 36f),
                "front" => (new Vector3(3.9f, 1.7f, 6.2f), new Vector3(0, 0.85f, 0), 34f),
                "side" => (new Vector3(8.6f, 1.3f, 0), new Vector3(0, 0.95f, 0), 32f),
                "rear" => (new Vector3(-3.9f, 2.1f, -6.2f), new Vector3(0, 0.85f, 0), 34f),
                "card" => (new Vector3(7.4f, 2.9f, 10.2f), new Vector3(0, 0.95f, 0), 24f),
                "far" => (new Vector3(34, 4f, 49), new Vector3(0, 1, 0), 10f),
                _ => (new Vector3(0, 2.7f, -6.6f), new Vector3(0, 1.1f, 2), 55f),
            };
            Vector3 foot = new(_place.X, _land.SurfaceAt(_place.X, _place.Y), _place.Y);
            _camera.FieldOfView = angle;
            _camera.Transform.Position = foot + from;
            _camera.Transform.LookAt(foot + at);
            if (view == "card")
            {
                FillPicture(CarArt.ModelOf(int.Parse(name))!, foot);
            }
        }

        /// <summary>All cards show their car as large as they can.</summary>
        private void FillPicture(CarModel car, Vector3 foot)
        {
            Vector3 low = car.Bounds.Min with { Y = 0 };
            Vector3 high = car.Bounds.Max;
            _camera.Transform.LookAt(foot + ((low + high) / 2));
            float widest = 0;
            for (int corner = 0; corner < 8; corner++)
            {
                Vector3 at = new((corner & 1) == 0 ? low.X : high.X, (corner & 2) == 0 ? low.Y : high.Y, (corner & 4) == 0 ? low.Z : high.Z);
                Vector3 seen = _camera.Transform.InverseTransformPoint(foot + at);
                widest = MathF.Max(widest, MathF.Max(MathF.Abs(seen.X) * 9 / 16, MathF.Abs(seen.Y)) / seen.Z);
            }

            _camera.FieldOfView = MathF.Atan(widest * 1.04f) * 2 * MathEx.RadiansToDegrees;
        }

        /// <summary>High in the air, where nothing else is in the way: once with the nose, once with the side.</summary>
        private void Crash(string name)
        {
            Vector3 place = new(_crashed.Count * 60, 500, 0);
            CarController car = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic")!, place, Quaternion.Identity).GetComponent<CarController>()!;
            car.ApplyCarParameter(Assets.Load<CarParameter>($"cars/settings/V1/Car_{int.Parse(name):00}"));
            car.BindView(_cars[name], enableLOD: false, isSelf: true);
            car.SceneObject.AddComponent<VehicleDamageController>();
            car.RB.UseGravity = false;
            car.RB.Velocity = new Vector3(0, 0, 21);
            SceneObject wall = new("Wall") { Layer = Layers.Building };
            wall.Transform.Position = place + new Vector3(1.6f, 0.5f, 9);
            wall.Transform.EulerAngles = new Vector3(0, 12, 0);
            wall.AddComponent<BoxCollider>().Size = new Vector3(3, 6, 1);
            _crashed[_cars[name]] = car;
        }

        private void Stand(CarView car, Vector2 at, float heading)
        {
            Vector3 normal = _land.NormalAt(at.X, at.Y);
            Vector3 forward = Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(0, heading, 0));
            (Vector3 place, Quaternion turn) = (new Vector3(at.X, _land.SurfaceAt(at.X, at.Y) - 0.02f, at.Y), Rotations.LookRotation(forward - (normal * Vector3.Dot(forward, normal)), normal));
            if (_crashed.TryGetValue(car, out CarController? driven))
            {
                driven.RB.IsKinematic = true;
                driven.UpdateTransform(place, turn);
            }

            car.Transform.SetPose(place, turn);
        }
    }
}
