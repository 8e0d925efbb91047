using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>What a surface is made of: a shader by name, and the values it reads, by name or by id.</summary>
public sealed class Material : EngineObject
{
    private static readonly Dictionary<string, int> s_ids = [];

    private Entry[] _entries = [];
    private int _count;

    public Material(string shader = "painted") => Shader = shader;

    /// <summary>Values for every shader that reads them and whose own material does not have them.</summary>
    public static Material Shared { get; } = new() { Name = "Shared" };

    /// <summary>The name of a pair of files in content/shaders.</summary>
    public string Shader { get; set; }

    public MaterialBlend Blend { get; set; }

    /// <summary>Both sides of the triangles are seen.</summary>
    public bool IsTwoSided { get; set; }

    /// <summary>Lower ones are drawn earlier among see-through materials, whatever their distance.</summary>
    public int Order { get; set; }

    /// <summary>A number for a value's name that stays the same as long as the program runs; faster than the name.</summary>
    public static int PropertyId(string name)
    {
        if (!s_ids.TryGetValue(name, out int id))
        {
            id = s_ids.Count;
            s_ids[name] = id;
        }

        return id;
    }

    public bool Has(string name) => Has(PropertyId(name));

    public bool Has(int id) => Find(id) >= 0;

    public float GetFloat(string name) => GetFloat(PropertyId(name));

    public float GetFloat(int id) => GetVector(id).X;

    public void SetFloat(string name, float value) => SetFloat(PropertyId(name), value);

    public void SetFloat(int id, float value) => Set(id, new Vector4(value, 0, 0, 0), null);

    /// <summary>Zero for what was never set.</summary>
    public Vector4 GetVector(int id) => Find(id) is var at and >= 0 ? _entries[at].Value : default;

    public Vector4 GetVector(string name) => GetVector(PropertyId(name));

    public void SetVector(string name, Vector4 value) => SetVector(PropertyId(name), value);

    public void SetVector(int id, Vector4 value) => Set(id, value, null);

    public void SetColour(string name, Colour value) => SetVector(name, value.ToVector());

    public Texture? GetTexture(string name) => GetTexture(PropertyId(name));

    public Texture? GetTexture(int id) => Find(id) is var at and >= 0 && _entries[at].Texture is { IsDestroyed: false } texture ? texture : null;

    public void SetTexture(string name, Texture? value) => SetTexture(PropertyId(name), value);

    public void SetTexture(int id, Texture? value) => Set(id, default, value);

    /// <summary>A material of its own with the same values.</summary>
    public Material Copy() => new(Shader)
    {
        Name = Name,
        Blend = Blend,
        IsTwoSided = IsTwoSided,
        Order = Order,
        _entries = [.. _entries],
        _count = _count,
    };

    private int Find(int id)
    {
        for (int i = 0; i < _count; i++)
        {
            if (_entries[i].Id == id)
            {
                return i;
            }
        }

        return -1;
    }

    /// <summary>Rises with every value set: the interface looks whether it must paint anew.</summary>
    public int Version { get; private set; }

    private void Set(int id, Vector4 value, Texture? texture)
    {
        Version++;
        int at = Find(id);
        if (at < 0)
        {
            at = _count++;
            if (at == _entries.Length)
            {
                Array.Resize(ref _entries, Math.Max(4, at * 2));
            }
        }

        _entries[at] = new Entry(id, value, texture);
    }

    private readonly record struct Entry(int Id, Vector4 Value, Texture? Texture);
}
