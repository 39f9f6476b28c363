#include "core/CopyrightDef.h"

// The names of holders stand in for those of the product's legal material.

#define MIT_TERMS                                                                                                                   \
    "Permission is hereby granted, free of charge, to any person obtaining a copy of this software and associated documentation "   \
    "files (the \"Software\"), to deal in the Software without restriction, including without limitation the rights to use, copy, " \
    "modify, merge, publish, distribute, sublicense, and/or sell copies of the Software, and to permit persons to whom the "        \
    "Software is furnished to do so, subject to the following conditions:\n\n"                                                      \
    "The above copyright notice and this permission notice shall be included in all copies or substantial portions of the "         \
    "Software.\n\n"                                                                                                                 \
    "THE SOFTWARE IS PROVIDED \"AS IS\", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT NOT LIMITED TO THE "       \
    "WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR "        \
    "COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, "  \
    "ARISING FROM, OUT OF OR IN CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE."
#define SEPARATOR "----------------------------------------\n"

constinit const std::array<const char*, 8> CopyrightDef::S_COPYRIGHTS = {
    "\n"
    "©島影プロダクション\n" SEPARATOR "©2019 島影ゲームス\n" SEPARATOR
    "\n"
    "本プログラムには、以下の第三者の著作物が含まれています。",

    "■ Crash Reporter for Android\n\n"
    "Copyright (c) The Crash Reporter Authors. All rights reserved.\n\n"
    "Redistribution and use in source and binary forms, with or without modification, are permitted provided that the following "
    "conditions are met:\n\n"
    "* Redistributions of source code must retain the above copyright notice, this list of conditions and the following "
    "disclaimer.\n"
    "* Redistributions in binary form must reproduce the above copyright notice, this list of conditions and the following "
    "disclaimer in the documentation and/or other materials provided with the distribution.\n"
    "* Neither the name of the copyright holder nor the names of its contributors may be used to endorse or promote products "
    "derived from this software without specific prior written permission.\n\n"
    "THIS SOFTWARE IS PROVIDED BY THE COPYRIGHT HOLDERS AND CONTRIBUTORS \"AS IS\" AND ANY EXPRESS OR IMPLIED WARRANTIES, "
    "INCLUDING, BUT NOT LIMITED TO, THE IMPLIED WARRANTIES OF MERCHANTABILITY AND FITNESS FOR A PARTICULAR PURPOSE ARE DISCLAIMED. "
    "IN NO EVENT SHALL THE COPYRIGHT HOLDER OR CONTRIBUTORS BE LIABLE FOR ANY DIRECT, INDIRECT, INCIDENTAL, SPECIAL, EXEMPLARY, OR "
    "CONSEQUENTIAL DAMAGES (INCLUDING, BUT NOT LIMITED TO, PROCUREMENT OF SUBSTITUTE GOODS OR SERVICES; LOSS OF USE, DATA, OR "
    "PROFITS; OR BUSINESS INTERRUPTION) HOWEVER CAUSED AND ON ANY THEORY OF LIABILITY, WHETHER IN CONTRACT, STRICT LIABILITY, OR "
    "TORT (INCLUDING NEGLIGENCE OR OTHERWISE) ARISING IN ANY WAY OUT OF THE USE OF THIS SOFTWARE, EVEN IF ADVISED OF THE "
    "POSSIBILITY OF SUCH DAMAGE.",

    "■ In-App Web View\n\n"
    "Copyright (c) The Web View Authors\n\n"
    "This software is provided 'as-is', without any express or implied warranty. In no event will the authors be held liable for "
    "any damages arising from the use of this software.\n\n"
    "Permission is granted to anyone to use this software for any purpose, including commercial applications, and to alter it and "
    "redistribute it freely, subject to the following restrictions:\n\n"
    "1. The origin of this software must not be misrepresented; you must not claim that you wrote the original software. If you "
    "use this software in a product, an acknowledgment in the product documentation would be appreciated but is not required.\n"
    "2. Altered source versions must be plainly marked as such, and must not be misrepresented as being the original software.\n"
    "3. This notice may not be removed or altered from any source distribution.",

    "■ Hypertext Component\n\nCopyright (c) The Hypertext Component Authors\n\n" MIT_TERMS,

    "■ Local Notification\n\nCopyright (c) The Local Notification Authors\n\n" MIT_TERMS,

    "■ MessagePack Serializer\n\n"
    "Copyright (c) The MessagePack Serializer Authors\n\n"
    "Licensed under the Apache License, Version 2.0 (the \"License\"); you may not use this file except in compliance with the "
    "License. You may obtain a copy of the License at\n\n"
    "http://www.apache.org/licenses/LICENSE-2.0\n\n"
    "Unless required by applicable law or agreed to in writing, software distributed under the License is distributed on an \"AS "
    "IS\" BASIS, WITHOUT WARRANTIES OR CONDITIONS OF ANY KIND, either express or implied. See the License for the specific language "
    "governing permissions and limitations under the License.",

    "■ Zip Archive\n\nCopyright (c) The Zip Archive Authors\n\n" MIT_TERMS,

    "■ 島影フォント\n\n"
    "本プログラムの書体には、島影フォントの製品を使用しています。\n"
    "島影フォントの名称およびロゴは、同社の商標または登録商標です。",
};

const std::string CopyrightDef::s_Copyright = [] {
    std::string text;
    for (const char* notice : S_COPYRIGHTS) text.append(notice).append("\n\n\n\n");
    return text;
}();
