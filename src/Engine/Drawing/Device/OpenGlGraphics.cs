using Silk.NET.OpenGL;

namespace Corvel.Engine;

/// <summary>OpenGL 3.3.</summary>
public sealed unsafe class OpenGlGraphics : IGraphics
{
    const int Units = 8;

    readonly GL gl;
    readonly OpenGlPrograms programs;
    readonly uint white;
    readonly uint clear;
    readonly uint[] bound = new uint[Units]; // by unit
    readonly delegate* unmanaged<uint> resetStatus;
    readonly bool isSoftware;
    uint boundTarget;
    int unit;
    bool blends = true;
    (int, int) blend = (-1, -1);

    public OpenGlGraphics(Func<string, nint> address)
    {
        gl = GL.GetApi(address);
        programs = new OpenGlPrograms(gl);
        if (gl.IsExtensionPresent("GL_ARB_robustness"))
            resetStatus = (delegate* unmanaged<uint>)address("glGetGraphicsResetStatusARB");
        Facts = ReadFacts();
        isSoftware = Facts.Name.Contains("llvmpipe");
        var indices = new ushort[Batch.PerCall * 6];
        for (int i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + "031230"[i % 6] - '0');
        gl.BindVertexArray(gl.GenVertexArray());
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, gl.GenBuffer());
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, gl.GenBuffer());
        for (uint i = 0; i < 3; i++)
            gl.EnableVertexAttribArray(i);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Vertex), (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Vertex), (void*)8);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Vertex), (void*)16);
        gl.Enable(EnableCap.Blend);
        gl.Disable(EnableCap.DepthTest);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 4);
        uint one = 0xFFFFFFFF;
        uint none = 0;
        white = CreateTexture(1, 1, &one, false, false);
        clear = CreateTexture(1, 1, &none, false, false);
    }

    public bool IsReal => true;
    public bool IsLost => resetStatus != null && resetStatus() != 0;
    public GraphicsFacts Facts { get; }

    /// <summary>An error since the last call; for tests and debug builds, once a frame.</summary>
    public string? Error => gl.GetError() is var e && e != GLEnum.NoError ? e.ToString() : null;

    GraphicsFacts ReadFacts()
    {
        const GLEnum DedicatedMemory = (GLEnum)0x9047; // in KB
        string language = gl.GetStringS(StringName.ShadingLanguageVersion) ?? "";
        return new GraphicsFacts(
            gl.GetStringS(StringName.Renderer),
            "OpenGL",
            gl.GetStringS(StringName.Vendor),
            gl.GetStringS(StringName.Version),
            int.TryParse(language.Split(' ')[0].Replace(".", ""), out int level) ? level : 0,
            gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? gl.GetInteger(DedicatedMemory) >> 10 : 0
        );
    }

    // --- textures

    void BindTexture(int to, uint texture)
    {
        if (bound[to] == texture)
            return;
        if (unit != to)
            gl.ActiveTexture(TextureUnit.Texture0 + (unit = to));
        gl.BindTexture(TextureTarget.Texture2D, bound[to] = texture);
    }

    /// <summary>Settings and uploads go to the texture of the active unit.</summary>
    void Edit(uint texture)
    {
        BindTexture(0, texture);
        if (unit != 0)
            gl.ActiveTexture(TextureUnit.Texture0 + (unit = 0));
    }

    public uint CreateTexture(int width, int height, void* pixels, bool mips, bool repeat)
    {
        uint id = gl.GenTexture();
        Edit(id);
        gl.TexParameter( // before the pixels: drivers make room for smaller levels, a third more, unless they know that none will come
            TextureTarget.Texture2D,
            TextureParameterName.TextureMinFilter,
            (int)(mips ? GLEnum.LinearMipmapNearest : GLEnum.Linear)
        );
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        SetRepeat(id, repeat);
        gl.TexImage2D(
            TextureTarget.Texture2D,
            0,
            InternalFormat.Rgba8,
            (uint)width,
            (uint)height,
            0,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            pixels
        );
        if (mips)
            gl.GenerateMipmap(TextureTarget.Texture2D);
        return id;
    }

    public void UpdateTexture(uint texture, AreaInt part, void* pixels, bool mips)
    {
        Edit(texture);
        gl.TexSubImage2D(
            TextureTarget.Texture2D,
            0,
            part.X,
            part.Y,
            (uint)part.Width,
            (uint)part.Height,
            PixelFormat.Rgba,
            PixelType.UnsignedByte,
            pixels
        );
        if (mips)
            gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public void SetRepeat(uint texture, bool repeat)
    {
        Edit(texture);
        int wrap = (int)(repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
    }

    public void DeleteTexture(uint texture)
    {
        for (int i = 0; i < Units; i++)
            if (bound[i] == texture)
                bound[i] = 0;
        gl.DeleteTexture(texture);
    }

    // --- targets

    void BindTarget(uint target)
    {
        if (boundTarget == target)
            return;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, boundTarget = target);
        Graphics.Now.TargetChanges++;
    }

    public uint CreateTarget(uint texture)
    {
        uint id = gl.GenFramebuffer();
        BindTarget(id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture, 0);
        Clear(id, default, Color.Clear);
        return id;
    }

    public void DeleteTarget(uint target)
    {
        if (boundTarget == target)
            BindTarget(0);
        gl.DeleteFramebuffer(target);
    }

    public void Clear(uint target, AreaInt pixels, Color color)
    {
        BindTarget(target);
        gl.ClearColor(color.R, color.G, color.B, color.A);
        if (pixels.Width > 0)
        {
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor(pixels.X, pixels.Y, (uint)pixels.Width, (uint)pixels.Height);
        }
        gl.Clear(ClearBufferMask.ColorBufferBit);
        if (pixels.Width > 0)
            gl.Disable(EnableCap.ScissorTest);
    }

    public void Read(uint target, AreaInt pixels, void* into)
    {
        BindTarget(target);
        gl.ReadPixels(pixels.X, pixels.Y, (uint)pixels.Width, (uint)pixels.Height, PixelFormat.Rgba, PixelType.UnsignedByte, into);
    }

    public void Copy(uint fromTarget, uint toTarget, int width, int height)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, fromTarget);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, toTarget);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, boundTarget);
    }

    /// <summary>
    /// A driver without a card draws several pictures side by side, and each place holds the textures of its last picture until it is
    /// used again, which may be never. While a large one is busy, small ones use all the others.
    /// </summary>
    public void LetGo()
    {
        const int Large = 1024;
        const int Layers = 8;
        const int Places = 16;
        if (!isSoftware)
            return;
        uint largeTexture = CreateTexture(Large, Large, null, false, false);
        uint smallTexture = CreateTexture(1, 1, null, false, false);
        uint large = CreateTarget(largeTexture);
        uint small = CreateTarget(smallTexture);
        for (int i = 0; i < Layers; i++)
            Clear(large, new AreaInt(0, 0, Large - 1, Large - 1), Color.Clear); // a part, else the driver does it once
        for (int i = 0; i < Places; i++)
        {
            Clear(small, default, Color.Clear);
            gl.Flush();
        }
        DeleteTarget(small);
        DeleteTarget(large);
        DeleteTexture(smallTexture);
        DeleteTexture(largeTexture);
    }

    // --- drawing

    public void Draw(Vertex* vertices, int count, ReadOnlySpan<Run> runs, in Lens lens)
    {
        foreach (ref readonly var run in runs)
            Prepare(run.Material); // uploads may change what is bound
        BindTarget(lens.Target);
        gl.Viewport(lens.Pixels.X, lens.Pixels.Y, (uint)lens.Pixels.Width, (uint)lens.Pixels.Height);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(count * 4 * sizeof(Vertex)), vertices, BufferUsageARB.StreamDraw); // a new store each time: no stall
        foreach (ref readonly var run in runs)
        {
            double begun = Costs.Begin();
            Rehearsal.Note(in run, in lens);
            Use(run.Material, in lens);
            if (blends == run.IsSolid)
            {
                blends = !run.IsSolid;
                if (blends)
                    gl.Enable(EnableCap.Blend);
                else
                    gl.Disable(EnableCap.Blend);
            }
            for (int done = 0; done < run.Count; done += Batch.PerCall)
                gl.DrawElementsBaseVertex(
                    PrimitiveType.Triangles,
                    (uint)Math.Min(run.Count - done, Batch.PerCall) * 6,
                    DrawElementsType.UnsignedShort,
                    null,
                    (run.First + done) * 4
                );
            Costs.End(begun, run.Material);
        }
    }

    static void Prepare(Material material)
    {
        _ = material.MainTexture?.Handle;
        foreach (ref readonly var value in material.Values.AsSpan())
            if (value.Texture is { IsDestroyed: false } texture)
                _ = texture.Handle;
    }

    void Use(Material material, in Lens lens)
    {
        var program = programs.Use(material, in lens);
        var properties = material.Shader.Properties;
        for (int i = 0, layer = 1; i < properties.Length; i++)
            if (properties[i].Kind == PropertyKind.Texture)
                BindTexture(layer++, material.GetTexture(properties[i].Id)?.Handle ?? (properties[i].IsClearWhenUnset ? clear : white));
        BindTexture(0, material.MainTexture?.Handle ?? white);
        if (properties.Length > 0 || material.Shader.ReadsMainPlace)
            programs.SetValues(program, material);
        if (blend == (material.SrcBlend, material.DstBlend))
            return;
        blend = (material.SrcBlend, material.DstBlend);
        gl.BlendFunc(Factor(blend.Item1), Factor(blend.Item2));
    }

    static BlendingFactor Factor(int factor) =>
        (BlendFactor)factor switch
        {
            BlendFactor.Zero => BlendingFactor.Zero,
            BlendFactor.DstColor => BlendingFactor.DstColor,
            BlendFactor.SrcColor => BlendingFactor.SrcColor,
            BlendFactor.OneMinusDstColor => BlendingFactor.OneMinusDstColor,
            BlendFactor.SrcAlpha => BlendingFactor.One, // colours are premultiplied already
            BlendFactor.OneMinusSrcColor => BlendingFactor.OneMinusSrcColor,
            BlendFactor.DstAlpha => BlendingFactor.DstAlpha,
            BlendFactor.OneMinusDstAlpha => BlendingFactor.OneMinusDstAlpha,
            BlendFactor.OneMinusSrcAlpha => BlendingFactor.OneMinusSrcAlpha,
            _ => BlendingFactor.One,
        };
}
