using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Tovan.Engine.Drawing;

namespace Tovan.Engine.Picture;

/// <summary>What every shader may read while a camera draws; the block "Frame" of shared.glsl has the same order.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct FrameUniforms
{
    public const uint Binding = 0;

    /// <summary>From places relative to the camera: far from the origin, floats are too coarse for anything else.</summary>
    public Matrix4x4 View;

    /// <summary>From places relative to the camera into the shadow map.</summary>
    public Matrix4x4 SunView;

    /// <summary>Position, and seconds for what sways in the wind.</summary>
    public Vector4 Camera;

    public Vector4 CameraRight;
    public Vector4 CameraUp;

    /// <summary>Direction towards the sun, and how strong its shadows are.</summary>
    public Vector4 Sun;

    public Vector4 SunColour;
    public Vector4 AmbientUp;
    public Vector4 AmbientDown;

    /// <summary>One texel of the near shadow map as a part of it and in metres, half its side in metres, and how far from the camera any shadow is cast.</summary>
    public Vector4 Shadow;

    /// <summary>From the near shadow map's coordinates to the far one's: factor, offset x and y; factor 0 when there is none.</summary>
    public Vector4 FarShadow;

    /// <summary>Density everywhere, density near the ground, 1 / metres of its fall, metres that stay clear.</summary>
    public Vector4 Fog;

    /// <summary>Exposure, saturation, vignette, and seconds of the last frame.</summary>
    public Vector4 Grade;

    /// <summary>Width, height, and one pixel as a part of each.</summary>
    public Vector4 Screen;

    /// <summary>Half the width and half the height of what is seen one metre ahead, and the nearest and farthest metres.</summary>
    public Vector4 Lens;

    /// <summary>Colour of what stands around the camera, and the sine of its height.</summary>
    public Vector4 Around;

    /// <summary>Middle of the circle that the storm leaves free, east and north of the camera, its radius, and how much a metre of the dust hides.</summary>
    public Vector4 Storm;

    /// <summary>From the camera to the middle of what it shows, and metres around that in which nothing opens.</summary>
    public Vector4 Subject;

    /// <summary>From places relative to the camera into the subject's own space.</summary>
    public Matrix4x4 Outline;

    private static uint s_buffer;
    private static int s_generation;

    public static unsafe void Upload(in FrameUniforms values)
    {
        GL gl = Gl.Api;
        if (s_generation != Gl.Generation)
        {
            s_generation = Gl.Generation;
            s_buffer = gl.GenBuffer();
        }

        gl.BindBuffer(BufferTargetARB.UniformBuffer, s_buffer);
        fixed (FrameUniforms* data = &values)
        {
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameUniforms), data, BufferUsageARB.StreamDraw);
        }

        gl.BindBufferBase(BufferTargetARB.UniformBuffer, Binding, s_buffer);
    }
}
