using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Stage.Scenes;

/// <summary>Brings the gallery to life: fills its lists, shows states that need a mouse, answers presses. F1 to F4 turn the pages.</summary>
public sealed class GalleryGuide : Component
{
    private static readonly string[] s_names = ["Mara Lindqvist", "سامي الحربي", "Joaquin Ferreira", "李小龙", "Ngozi Adeyemi", "Åse Bjørnstad", "Дмитрий Орлов"];
    private static readonly Key[] s_pageKeys = [Key.F1, Key.F2, Key.F3, Key.F4];

    private readonly List<SceneObject> _pages = [];
    private readonly List<Toggle> _tabs = [];
    private int _frames;

    protected override void OnStarted()
    {
        Transform pages = Part("Pages");
        Transform tabs = Part("Head").Find("Tabs")!;
        for (int i = 0; i < pages.ChildCount; i++)
        {
            SceneObject page = pages.GetChild(i).SceneObject;
            Toggle tab = tabs.GetChild(i).GetComponent<Toggle>()!;
            tab.Changed.Add(page.SetActive);
            _pages.Add(page);
            _tabs.Add(tab);
        }

        FillControls();
        FillTexts();
        FillLists();
        FillPictures();
        Turn(0);
    }

    protected override void OnFrame()
    {
        for (int i = 0; i < s_pageKeys.Length; i++)
        {
            if (Input.WasPressed(s_pageKeys[i]))
            {
                Turn(i);
            }
        }

        if (++_frames == 3)
        {
            Part("Filled").GetComponent<InputField>()!.BeginEdit();
            Part("Car").GetComponent<DropDown>()!.Open();
        }
    }

    private Transform Part(string name) => Transform.FindDeep(name)!;

    private void Turn(int page)
    {
        for (int i = 0; i < _pages.Count; i++)
        {
            _pages[i].SetActive(i == page);
        }

        _tabs[page].IsOn = true;
    }

    private void FillControls()
    {
        foreach (string kind in (ReadOnlySpan<string>)["Action", "Quiet", "Danger"])
        {
            Transform row = Part(kind);
            row.Find("Hovered")!.GetComponent<Selectable>()!.ShowState(hovered: true, pressed: false);
            row.Find("Pressed")!.GetComponent<Selectable>()!.ShowState(hovered: false, pressed: true);
        }

        Text said = Part("Said").GetComponent<Text>()!;
        foreach (Button button in _pages[0].GetComponentsInChildren<Button>(includeInactive: true))
        {
            button.Clicked.Add(() => said.Value = $"Pressed: {button.Name}");
        }

        Text volume = Part("VolumeSays").GetComponent<Text>()!;
        Part("Volume").GetComponent<Slider>()!.Changed.Add(v => volume.Value = $"{v * 100:0}");
        Text steps = Part("StepsSay").GetComponent<Text>()!;
        Part("Steps").GetComponent<Slider>()!.Changed.Add(v => steps.Value = $"{v:0}");
    }

    private void FillTexts()
    {
        Name("Long", string.Concat(Enumerable.Repeat("Supercalifragilistic ", 400)));
        Name("Marks", "Z\u0300\u0301\u0302\u0303\u0304\u0305\u0306\u0307a\u0300\u0301\u0302\u0303l\u0304\u0305\u0306g\u0307\u0308o \u202Edesrever\u202C {0} {9}}{");

        void Name(string seat, string name) => Part(seat).FindDeep("Player")!.GetComponent<Text>()!.Value = name;
    }

    private void FillLists()
    {
        Text shown = Part("Shown").GetComponent<Text>()!;
        RecycledList drivers = Part("Drivers").GetComponent<RecycledList>()!;
        drivers.Init(10_000, (list, index) =>
        {
            ListRow row = list.NewRow("Driver");
            Set(row, "Place", $"{index + 1}");
            Set(row, "Player", s_names[index % s_names.Length]);
            Set(row, "Points", $"{(10_000 - index) * 37:n0}");
            row.Rect.Find("Face")!.GetComponent<Image>()!.Sprite = Assets.Load<Sprite>($"interface/pictures/driver-{(index % 3) + 1}");
            return row;
        });
        drivers.Scroll.Changed.Add(_ => shown.Value = $"{drivers.ShownCount} rows exist");

        string[] talk = ["Anyone up for the canyon?", "Yes! Give me two minutes, I have to fit the new tyres first and the wrench is missing again.", "هل أنتم جاهزون؟ السباق يبدأ بعد قليل", "<b>no tags here</b>", "Go go go", "I still say that the short cut behind the water tower is faster, even if you lose the bumper on the way down to the river."];
        Part("Chat").GetComponent<RecycledList>()!.Init(500, (list, index) =>
        {
            ListRow row = list.NewRow(index % 3 == 1 ? "Mine" : "Theirs");
            SetDeep(row, "Says", talk[index % talk.Length]);
            if (index % 3 != 1)
            {
                SetDeep(row, "Who", s_names[index % s_names.Length]);
                row.Rect.FindDeep("Face")!.GetComponent<Image>()!.Sprite = Assets.Load<Sprite>($"interface/pictures/driver-{(index % 3) + 1}");
            }

            return row;
        });
        Part("Cars").GetComponent<RecycledGrid>()!.Init(400, (grid, index, line, column) =>
        {
            ListRow cell = grid.NewRow("Car");
            Set(cell, "Label", $"{line + 1} / {column + 1}");
            return cell;
        });
        Part("Shelf").GetComponent<RecycledList>()!.Init(50, (list, index) =>
        {
            ListRow row = list.NewRow("Prize");
            Set(row, "Label", $"Prize {index + 1}");
            return row;
        });

        static void Set(ListRow row, string part, string text) => row.Rect.Find(part)!.GetComponent<Text>()!.Value = text;

        static void SetDeep(ListRow row, string part, string text) => row.Rect.FindDeep(part)!.GetComponent<Text>()!.Value = text;
    }

    private void FillPictures()
    {
        Part("Mirrored").LocalScale = new Vector3(-1, 1, 1);
        SceneObject web = Part("Web").SceneObject;
        for (int ring = 3; ring >= 1; ring--)
        {
            SceneObject place = new($"Ring {ring}", typeof(RectTransform));
            place.Transform.SetParent(web.Transform, keepWorldPose: false);
            ((RectTransform)place.Transform).FillParent();
            Chart line = place.AddComponent<Chart>();
            line.Values = [.. Enumerable.Repeat(ring / 3f, 6)];
            line.Colour = Theme.Colour(ring % 2 == 1 ? "paper/10" : "ink/60");
        }

        Chart values = Part("Values").SceneObject.AddComponent<Chart>();
        values.Values = [0.92f, 0.6f, 0.75f, 0.5f, 0.85f, 0.66f];
        values.Colour = Theme.Colour("accent/80");
        ModelStand.Create(Part("Model").GetComponent<RawImage>()!);
    }

    /// <summary>An ability chart: a filled polygon through its values.</summary>
    private sealed class Chart : Graphic
    {
        public float[] Values { get; set; } = [];

        protected override void BuildShape(Shape shape)
        {
            float radius = Math.Min(Rect.Width, Rect.Height) / 2;
            shape.AddVertex(Vector2.Zero, Colour);
            for (int i = 0; i < Values.Length; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / Values.Length);
                shape.AddVertex(new Vector2(sin, cos) * radius * Values[i], Colour);
            }

            for (int i = 0; i < Values.Length; i++)
            {
                shape.AddTriangle(0, i + 1, ((i + 1) % Values.Length) + 1);
            }
        }
    }
}
