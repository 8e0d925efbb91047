using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>What a surface is made of: a shader by name, and the values it reads, by name or by id.</summary>
public sealed class Material : EngineObject
{
    private static readonly Dictionary<string, int> s_ids = [];
    private static readonly List<string> s_names = [];

    private Entry[] _entries = [];
    private int _count;

    public Material(string shader = "painted") => Shader = shader;

    private enum Kind
    {
        Number,
        Vector,
        Picture,
    }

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
            id = s_names.Count;
            s_names.Add(name);
            s_ids[name] = id;
        }

        return id;
    }

    public static string PropertyName(int id) => s_names[id];

    public bool Has(string name) => Has(PropertyId(name));

    public bool Has(int id) => Find(id) >= 0;

    public float GetFloat(string name) => GetFloat(PropertyId(name));

    public float GetFloat(int id) => GetVector(id).X;

    public void SetFloat(string name, float value) => SetFloat(PropertyId(name), value);

    public void SetFloat(int id, float value) => Set(id, Kind.Number, new Vector4(value, 0, 0, 0), null);

    /// <summary>Zero for what was never set.</summary>
    public Vector4 GetVector(int id) => Find(id) is var at and >= 0 ? _entries[at].Value : default;

    public Vector4 GetVector(string name) => GetVector(PropertyId(name));

    public void SetVector(string name, Vector4 value) => SetVector(PropertyId(name), value);

    public void SetVector(int id, Vector4 value) => Set(id, Kind.Vector, value, null);

    public Texture? GetTexture(string name) => GetTexture(PropertyId(name));

    public Texture? GetTexture(int id) => Find(id) is var at and >= 0 && _entries[at].Texture is { IsDestroyed: false } texture ? texture : null;

    public void SetTexture(string name, Texture? value) => SetTexture(PropertyId(name), value);

    public void SetTexture(int id, Texture? value) => Set(id, Kind.Picture, default, value);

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

    /// <summary>Hands the values to the shader that is in use.</summary>
    internal void Apply(ShaderProgram program)
    {
        int unit = ShaderProgram.FirstMaterialUnit;
        for (int i = 0; i < _count; i++)
        {
            ref readonly Entry entry = ref _entries[i];
            int location = program.LocationOf(entry.Id);
            if (location < 0)
            {
                continue;
            }

            switch (entry.Kind)
            {
                case Kind.Number:
                    program.Set(location, entry.Value.X);
                    break;
                case Kind.Vector:
                    program.Set(location, entry.Value);
                    break;
                default:
                    program.Set(location, unit++, GetTexture(entry.Id));
                    break;
            }
        }
    }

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

    private void Set(int id, Kind kind, Vector4 value, Texture? texture)
    {
        int at = Find(id);
        if (at < 0)
        {
            at = _count++;
            if (at == _entries.Length)
            {
                Array.Resize(ref _entries, Math.Max(4, at * 2));
            }
        }

        _entries[at] = new Entry(id, kind, value, texture);
    }

    private readonly record struct Entry(int Id, Kind Kind, Vector4 Value, Texture? Texture);
}
