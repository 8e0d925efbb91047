/*
 * Shows several kinds of motion at once on a piece of desert. Build makes the land, the car, the
 * screen and the map's route and hands them to Show, which does the rest. A tween drives _way from
 * 0 to 1, and each frame turns it into a place on the spline for the car and for an unseen
 * follower, which carries both views and the small map's camera. Apart from that, Begin restarts
 * itself every round to switch views and run the dots again.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Minimap;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;

namespace Tovan.Stage.Scenes;

/// <summary>What moves by itself: a car on a spline, two views that take turns, eases, a clip, and both maps.</summary>
public sealed class Motion : StageScene
{
    public override void Build()
    {
        Land land = Assets.Load<Land>("lands/Desert")!;
        StageLand.Add(land, new Vector3(14, 150, 0));
        new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        SceneObject map = Assets.Load<Template>("minimap/Desert")!.Instantiate();
        StageCar car = StageCar.Create("meshes/car/Rover", land);
        SceneObject canvas = new("Canvas", typeof(RectTransform));
        canvas.AddComponent<Canvas>();
        SceneObject screen = Assets.Load<Template>("stage/motion/Screen")!.Instantiate(canvas.Transform);
        Show show = new SceneObject("Show").AddComponent<Show>();
        (show.Land, show.Car, show.Screen, show.Route) = (land, car, screen, map.GetComponentInChildren<MinimapRoute>()!);
    }

    private sealed class Show : Component
    {
        private const float RoundSeconds = 4;
        /// <summary>
        /// Knots are X and Z in the world; the height comes from the land when the spline is made.
        /// </summary>
        private static readonly Vector2[] s_track = [new(22, 288), new(60, 330), new(110, 335), new(150, 300), new(190, 310), new(240, 360)];

        private readonly Spline _spline = new();
        private readonly VirtualCamera[] _views = new VirtualCamera[2];
        private readonly List<(Image Dot, Ease Ease)> _eases = [];
        private Transform _follower = null!;
        /// <summary>
        /// The share of the track covered, from 0 to 1; written by the tween alone and read each
        /// frame.
        /// </summary>
        private float _way;

        public Land Land { get; set; } = null!;

        public StageCar Car { get; set; } = null!;

        public SceneObject Screen { get; set; } = null!;

        public MinimapRoute Route { get; set; } = null!;

        /// <summary>
        /// Needs Land, Screen and Route, which Build sets right after adding the component.
        /// </summary>
        protected override void OnStarted()
        {
            foreach (Vector2 knot in s_track)
            {
                _spline.Add(new Vector3(knot.X, Land.HeightAt(knot.X, knot.Y), knot.Y));
            }

            _follower = new SceneObject("Follower").Transform;
            for (int i = 0; i < _views.Length; i++)
            {
                SceneObject view = new(i == 0 ? "Behind" : "Beside");
                // Both views start switched off, which Begin relies on to pick the first one.
                view.SetActive(false);
                _views[i] = view.AddComponent<VirtualCamera>();
                _views[i].FieldOfView = i == 0 ? 50 : 36;
                view.Transform.SetParent(_follower);
                view.Transform.LocalPosition = i == 0 ? new Vector3(0, 4, -11) : new Vector3(11, 2.2f, -3);
                // Aims at a point 1.4 above the follower. From (0, 4, -11) the direction is (0,
                // -2.6, 11): forward and slightly down.
                view.Transform.LocalRotation = Rotations.LookRotation(new Vector3(0, 1.4f, 0) - view.Transform.LocalPosition);
            }

            foreach (Ease ease in Enum.GetValues<Ease>())
            {
                // The screen must hold an image named after each value of Ease; a missing one
                // fails here.
                _eases.Add((Screen.Transform.FindDeep(ease.ToString())!.GetComponent<Image>()!, ease));
            }

            // Takes 30 seconds for the whole track. Linear keeps the tween from adding a speed-up
            // or slow-down of its own.
            Tween.Number(() => _way, v => _way = v, 1, 30, this).With(Ease.Linear);
            ShowMaps();
            Begin();
        }

        protected override void OnFrame()
        {
            SplinePoint point = _spline.Evaluate(_way);
            // Yaw counts from +Z towards +X, so a tangent along +X gives 90 degrees.
            float yaw = MathF.Atan2(point.Tangent.X, point.Tangent.Z) * MathEx.RadiansToDegrees;
            Car.Park(new Vector2(point.Position.X, point.Position.Z), yaw);
            // The spline meets the land only at its knots for certain, so the height is taken from
            // the land again.
            _follower.SetPose(point.Position with { Y = Land.HeightAt(point.Position.X, point.Position.Z) }, Rotations.FromEuler(0, yaw, 0));
        }

        private void Begin()
        {
            // With neither view on, this gives 0, the view from behind; after that it alternates.
            int next = _views[0].SceneObject.ActiveSelf ? 1 : 0;
            _views[1 - next].SceneObject.SetActive(false);
            _views[next].SceneObject.SetActive(true);
            foreach ((Image dot, Ease ease) in _eases)
            {
                // Put back to the start first, as the last round left the dot at 300.
                dot.Rect.AnchoredPosition = dot.Rect.AnchoredPosition with { X = 13 };
                // The run takes 2.4 of the 4 seconds, so the dots rest for 1.6 before the next
                // round.
                dot.Rect.TweenAnchored(dot.Rect.AnchoredPosition with { X = 300 }, RoundSeconds * 0.6f).With(ease);
            }

            // Begin calls itself through the end of the wait, which keeps the rounds going.
            new Sequence(this).AppendWait(RoundSeconds).OnEnd(Begin);
        }

        private void ShowMaps()
        {
            // The side of 2000 must match WorldSide below, or marks and picture would disagree
            // about places.
            Sprite picture = new(MapPicture.Draw(Land, 2000, 1024));
            Transform goal = new SceneObject("Goal").Transform;
            goal.Position = new Vector3(420, 0, 620);
            // Hangs under the follower and so moves with it; the big map's camera stands on its
            // own.
            MinimapCamera small = _follower.SceneObject.AddChild("MinimapCamera").AddComponent<MinimapCamera>();
            small.IsTurning = true;
            MinimapCamera big = new SceneObject("BigmapCamera").AddComponent<MinimapCamera>();
            (big.Map, big.FieldOfView) = (MapKind.Big, 1000);
            foreach ((string name, MinimapCamera camera) in (ReadOnlySpan<(string, MinimapCamera)>)[("Small", small), ("Big", big)])
            {
                MinimapView view = Screen.Transform.FindDeep(name)!.SceneObject.AddChild("Map").AddComponent<MinimapView>();
                view.Rect.FillParent(new Edges(6));
                (view.Camera, view.Background, view.WorldSide) = (camera, picture, 2000);
                // Each map needs its own marks, since an item belongs to one map only.
                Mark(_follower, camera, "up", "#0A8791", IconTurn.Own);
                view.Keep(Mark(goal, camera, "flag", "#FF7A1A", IconTurn.None));
                MinimapText text = goal.SceneObject.AddChild("Name").AddComponent<MinimapText>();
                (text.Map, text.Text, text.Size, text.Offset) = (camera.Map, "Ridge", camera.HalfSide / 7, new Vector3(0, 0, -camera.HalfSide / 7));
            }

            (Route.StartingPoint, Route.Destination) = (_follower, goal);
        }

        private static MinimapItem Mark(Transform at, MinimapCamera camera, string sprite, string colour, IconTurn turn)
        {
            MinimapItem item = at.SceneObject.AddChild("Mark").AddComponent<MinimapItem>();
            (item.Map, item.Colour, item.Turn) = (camera.Map, Colour.Parse(colour), turn);
            // A fixed share of what the camera covers, so marks look equally large on both maps.
            item.Size = new Vector3(camera.HalfSide / 5);
            item.Sprite = Assets.Load<Sprite>("interface/icons/" + sprite);
            return item;
        }
    }
}
