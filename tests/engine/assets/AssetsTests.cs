/*
 * Exercises loading by location, awaited loads, packages, unloading and assets provided by code.
 * Most tests work in a temporary content folder with two text files, which a loader registered in
 * the constructor turns into notes. Identity matters more than content here: the tests check when
 * two loads give the same object and when the garbage collector may take it. The unloading tests
 * create their weak references in separate methods, so that no local variable keeps an object
 * alive.
 */
using System.Runtime.CompilerServices;

namespace Tovan.Engine.Tests.Content;

public class AssetsTests
{
    private sealed class Note : EngineObject
    {
        public string Text = "";
    }

    /// <summary>
    /// Without this registration no loader here would make a Note from a .txt file.
    /// </summary>
    public AssetsTests() => AssetTypes.Register(file => new Note { Text = file.ReadText() }, extensions: ".txt");

    /// <summary>
    /// The prefix "Assets/Game/" maps to nothing, so "Assets/Game/notes/a" leads to notes/a.txt.
    /// The tag "letters" names a folder and so covers both notes.
    /// </summary>
    private static ContentFolder SomeFiles() => new(
        ("locations.json", """{ "version": "7", "locations": { "Assets/Game/": "" }, "tags": { "letters": ["Assets/Game/notes/"] } }"""),
        ("notes/a.txt", "first"),
        ("notes/b.txt", "second"));

    [Fact]
    public void One_location_gives_one_object_however_it_is_written()
    {
        using ContentFolder folder = SomeFiles();

        Note note = Assets.Load<Note>("notes/a")!;

        Assert.Equal("first", note.Text);
        Assert.All(["notes/a.txt", "Assets/Game/notes/a", "Assets/Game/notes/a.asset"], l => Assert.Same(note, Assets.Load<Note>(l)));
        Assert.True(Assets.Exists("Assets/Game/notes/b"));
        // Locations are sensitive to case.
        Assert.False(Assets.Exists("notes/A"));
        Assert.Null(Assets.Load<Note>("notes/c"));
        Assert.Null(Assets.Load<Note>("notes/c"));
        Assert.Null(Assets.Load<Template>("notes/a"));
        // Three loads above give null, yet only two complaints are logged, so a failure is not
        // always reported anew.
        Assert.Equal(2, folder.Complaints.Count);
    }

    [Fact]
    public void An_awaited_load_takes_a_frame_even_when_the_asset_is_there()
    {
        using ContentFolder folder = SomeFiles();
        Note note = Assets.Load<Note>("notes/a")!;

        GameTask<Note?> load = Assets.LoadAsync<Note>("notes/a");
        GameTask<Note?> missing = Assets.LoadAsync<Note>("notes/none");

        // The note is already in memory, but the task must still be open until a frame has run, so
        // callers see the same order either way.
        Assert.False(load.IsDone);
        FrameLoop.RunFrame(0.02);
        Assert.Same(note, load.Result);
        FrameLoop.RunFrame(0.02); // a busy machine loads one a frame
        Assert.Null(missing.Result);
    }

    [Fact]
    public void A_package_tells_what_it_holds()
    {
        using ContentFolder folder = SomeFiles();
        AssetPackage package = Assets.CreatePackage("Main");

        Assert.Same(package, Assets.TryGetPackage("Main"));
        Assert.Null(Assets.TryGetPackage("Other"));
        Assert.Equal("7", package.Version);
        Assert.Equal(["Assets/Game/notes/a.txt", "Assets/Game/notes/b.txt"], package.GetAssetInfos("letters").Select(i => i.AssetPath));
        Assert.Empty(package.GetAssetInfos("nothing"));
        Assert.Equal("second", package.LoadRawFileSync("notes/b").GetRawFileText());
        // A missing raw file still gives a handle; only its data is null.
        Assert.Null(package.LoadRawFileSync("notes/none").GetRawFileData());
    }

    [Fact]
    public void Unloading_frees_only_what_nobody_uses_any_more()
    {
        using ContentFolder folder = SomeFiles();
        AssetPackage package = Assets.DefaultPackage;
        AssetHandle held = package.LoadAssetSync("notes/a", typeof(Note));
        WeakReference free = LoadAndRelease(package);
        // This plain reference, not the handle, is what must keep the note after the releases
        // below.
        Note stillDrawn = (Note)held.AssetObject!;

        package.UnloadUnusedAssets();
        GC.Collect();
        Assert.False(free.IsAlive);
        held.Release();
        // A second release of the same handle must be harmless.
        held.Release();
        package.UnloadUnusedAssets();
        GC.Collect();
        // No handle holds the note now, but it is still referenced, so a load must find that
        // object and not make a second one.
        Assert.Same(stillDrawn, Assets.Load<Note>("notes/a"));
    }

    /// <summary>Some screens load the same picture in every frame and keep none.</summary>
    [Fact]
    public void What_is_loaded_again_after_an_unload_stays_in_memory()
    {
        using ContentFolder folder = SomeFiles();
        WeakReference again = LoadUnloadAndLoad();
        GC.Collect();
        // The weak reference is the only one left in the test, so the assets themselves must hold
        // the note again since its second load.
        Assert.True(again.IsAlive);
    }

    /// <summary>
    /// Inlined, the local note could live on in the caller's frame, and the collection would then
    /// prove nothing.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference LoadUnloadAndLoad()
    {
        Note note = Assets.Load<Note>("notes/b")!;
        Assets.DefaultPackage.UnloadUnusedAssets();
        Assert.Same(note, Assets.Load<Note>("notes/b"));
        return new WeakReference(note);
    }

    /// <summary>
    /// Kept out of line for the same reason: the handle and its asset must be out of reach when the
    /// caller collects.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference LoadAndRelease(AssetPackage package)
    {
        AssetHandle handle = package.LoadAssetSync("notes/b", typeof(Note));
        handle.Release();
        return new WeakReference(handle.AssetObject);
    }

    [Fact]
    public void Code_can_provide_what_no_file_has()
    {
        using ContentFolder folder = SomeFiles();
        Assets.Provide("Things/Box", () => Template.Make("Box", box => box.AddChild("Lid")));

        SceneObject original = Assets.Load<SceneObject>("Things/Box")!;
        // The type asked for does not change which object is given, as long as it fits.
        Assert.Same(original, Assets.Load<EngineObject>("Things/Box"));
        SceneObject box = Assets.Load<Template>("Things/Box")!.Instantiate();

        Assert.Same(original, Assets.Load<SceneObject>("Things/Box"));
        Assert.Equal(("Box(Clone)", "Lid"), (box.Name, box.Transform.GetChild(0).Name));
        // The original bears the name "Box" but is no part of the scene; only the clone,
        // "Box(Clone)", is.
        Assert.Null(SceneObject.Find("Box"));

        // Each match offers its things anew.
        Assets.Provide("Things/Box", static () => Template.Make("Crate", static _ => { }), "things");
        Assets.Provide("Things/Box", static () => Template.Make("Crate", static _ => { }), "things");
        // Offering a location again replaces the earlier entry, so the tag lists it once.
        Assert.Single(Assets.DefaultPackage.GetAssetInfos("things"));
        // The Box loaded before must not be served from memory after the new offer.
        Assert.Equal("Crate", Assets.Load<SceneObject>("Things/Box")!.Name);
    }
}
