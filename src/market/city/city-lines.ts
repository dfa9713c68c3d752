/**
 * Made by tools/make-cities.mjs. A letter, then its cities: name, pinyin, acronym unless it is the pinyin again, tier
 * and number.
 */
export const CITY_LINES = `
A
鞍山 anshan as C 151
安庆 anqing D 197
安阳 anyang ay D 2
阿坝 aba ab D 3
安顺 anshun as D 4
安康 ankang ak D 5
阿拉善 alashan als E 6
阿里 ali al E 7
阿克苏 akesu aks E 8
阿勒泰 aletai alt E 9
安州区 anzhouqu F 1212
阿拉山口 alashankou F 11
安达 anda F 12
安陆 anlu F 13
阿尔山 aershan F 14
安丘 anqiu F 15
安国 anguo F 16
阿拉尔 alaer F 17
安宁 anning F 18
阿图什 atushen F 19
阿鲁科尔沁旗 alukeerqinqi F 21
安吉县 anjixian F 22
安远县 anyuanxian F 23
安新县 anxinxian F 24
阿合奇县 aheqixian F 25
澳门 aomen am Z 26
B
北京 beijing bj S 1
保定 baoding bd C 27
包头 baotou bt C 28
本溪 benxi bx D 29
白山 baishan bs D 30
白城 baicheng bc D 31
蚌埠 bengbu bb D 32
亳州 bozhou bz D 33
滨州 binzhou bz D 34
北海 beihai bh D 35
百色 baise bs D 36
巴中 bazhong bz D 37
毕节 bijie bj D 38
宝鸡 baoji bj D 39
巴彦淖尔 bayannaoer byne E 40
保山 baoshan bs E 41
白银 baiyin by E 42
博尔塔拉 boertala betl E 43
巴音郭楞 bayinguoleng bygl E 44
霸州 hbbazhou F 45
北屯 beitun F 46
北流 beiliu F 47
北安 beian F 48
泊头 botou F 49
博乐 bole F 50
北镇 beizhen F 51
北票 beipiao F 52
彬州 binzhou F 53
白杨 baiyang F 54
北川羌族自治县 beichuanqiangzuzizhixian F 55
布拖县 butuoxian F 56
边坝县 bianbaxian F 57
宝丰县 baofengxian F 58
班戈县 bangexian F 59
博野县 boyexian F 60
白沙黎族自治县 baishalizuzizhixian F 61
比如县 biruxian F 62
白水县 baishuixian F 63
博白县 bobaixian F 64
保德县 baodexian F 65
C
重庆 chongqing cq A 66
成都 chengdu cd A 67
长春 changchun cc B 68
长沙 changsha cs B 69
常州 changzhou cz C 70
承德 chengde cd D 71
沧州 cangzhou cz D 72
长治 changzhi cz D 73
朝阳 chaoyang cy D 74
滁州 chuzhou cz D 75
池州 chizhou cz D 76
常德 changde cd D 77
郴州 chenzhou cz D 78
潮州 chaozhou cz D 79
崇左 chongzuo cz D 80
赤峰 chifeng cf E 81
楚雄 chuxiong cx E 82
昌都 changdou cd E 83
昌吉 changji cj E 84
昌邑 changyi F 85
澄江 chengjiang F 86
赤壁 chibi F 87
崇州 chongzhou F 88
长葛 changge F 89
常宁 changning F 90
慈溪 cixi F 91
岑溪 cenxi F 92
赤水 chishui F 93
长垣 changyuan F 94
常熟 changshu F 95
错那 cuona F 96
巢湖 chaohu F 97
岑巩县 cengongxian F 98
策勒县 celexian F 99
朝阳县 chaoyangxian F 100
察雅县 chayaxian F 101
茶陵县 chalingxian F 102
昌宁县 changningxian F 103
措美县 cuomeixian F 104
长白朝鲜族自治县 changbaichaoxianzuzizhixian F 105
崇阳县 chongyangxian F 106
长阳土家族自治县 changyangtujiazuzizhixian F 107
察隅县 chayuxian F 108
城口县 chengkouxian F 109
赤城县 chichengxian F 110
察哈尔右翼后旗 chahaeryouyihouqi F 111
昌图县 changtuxian F 112
长兴县 changxingxian F 113
D
大连 dalian dl B 114
东莞 dongguan dg B 115
大同 datong dt C 116
大庆 daqing dq C 117
丹东 dandong dd D 119
大兴安岭 daxinganling dxal D 120
东营 dongying dy D 121
德州 dezhou dz D 122
儋州 danzhou dz D 123
德阳 deyang dy D 124
达州 dazhou dz D 125
大理 dali dl E 126
德宏 dehong dh E 127
迪庆 diqing dq E 128
定西 dingxi dx E 129
东台 dongtai F 130
大安 daan F 131
灯塔 dengta F 132
德兴 dexing F 133
登封 dengfeng F 134
丹阳 danyang F 135
德令哈 delingha F 136
都匀 douyun F 137
东港 donggang F 138
东兴 dongxing F 139
大石桥 dashiqiao F 140
定州 dingzhou F 141
大冶 daye F 142
都江堰 dujiangyan F 143
邓州 dengzhou F 144
敦化 dunhua F 145
东阳 dongyang F 146
东方 dongfang F 147
丹江口 danjiangkou F 148
当阳 dangyang F 149
德惠 dehui F 150
东宁 dongning F 152
得荣县 derongxian F 153
砀山县 dangshanxian F 154
岱山县 daishanxian F 155
东乡族自治县 dongxiangzuzizhixian F 156
东阿县 dongexian F 157
东乌珠穆沁旗 dongwuzhumuqinqi F 158
德昌县 dechangxian F 159
德保县 debaoxian F 160
东辽县 dongliaoxian F 161
大姚县 dayaoxian F 162
东海县 donghaixian F 163
大城县 daichengxian F 164
丹巴县 danbaxian F 165
道真仡佬族苗族自治县 daozhengelaozumiaozuzizhixian F 166
独山县 dushanxian F 167
都兰县 doulanxian F 168
东源县 dongyuanxian F 169
大关县 daguanxian F 170
稻城县 daochengxian F 171
大方县 dafangxian F 172
洞口县 dongkouxian F 173
丁青县 dingqingxian F 174
都昌县 douchangxian F 175
定襄县 dingxiangxian F 176
道县 daoxian F 177
东丰县 dongfengxian F 178
敦煌 dunhuang dh Z 179
E
鄂州 ezhou ez D 180
恩施 enshi es D 181
鄂尔多斯 eerduosi eeds E 182
二连浩特 erlianhaote F 183
额尔古纳 eerguna F 184
恩平 enping F 185
峨眉山 emeishan ems Z 186
F
福州 fuzhou fz B 187
佛山 foshan fs B 188
抚顺 fushun fs D 189
阜新 fuxin fx D 190
阜阳 fuyang fy D 191
抚州 fuzhou fz D 192
防城港 fangchenggang fcg D 193
福泉 fuquan F 194
扶余 fuyu F 195
丰镇 fengzhen F 196
福鼎 fuding F 198
抚远 fuyuan F 199
福清 fuqing F 200
凤城 fengcheng F 201
福安 fuan F 202
富锦 fujin F 203
阜康 fukang F 204
汾阳 fenyang F 205
丰城 fengcheng F 206
肥城 feicheng F 207
丰都县 fengdouxian F 208
方城县 fangchengxian F 209
福贡县 fugongxian F 210
阜南县 funanxian F 211
富县 fuxian F 212
富宁县 funingxian F 213
方山县 fangshanxian F 214
富蕴县 fuyunxian F 215
阜宁县 funingxian F 216
浮山县 fushanxian F 217
凤凰县 fenghuangxian F 218
封丘县 fengqiuxian F 219
肥东县 feidongxian F 220
扶绥县 fusuixian F 221
富裕县 fuyuxian F 222
凤县 fengxian F 223
凤庆县 fengqingxian F 224
浮梁县 fuliangxian F 225
富顺县 fushunxian F 226
佛冈县 fogangxian F 227
G
广州 guangzhou gz A 20
贵阳 guiyang gy B 228
赣州 ganzhou gz C 229
桂林 guilin gl C 230
贵港 guigang gg D 231
广元 guangyuan gy D 232
广安 guangan ga D 233
甘孜 ganzi gz D 234
甘南 gannan gn E 235
果洛 guoluo gl E 236
固原 guyuan gy E 237
共青城 gongqingcheng F 238
根河 genhe F 239
巩义 gongyi F 240
广水 guangshui F 241
高平 gaoping F 242
高密 gaomi F 243
高碑店 gaobeidian F 244
广汉 guanghan F 245
高安 gaoan F 246
贵溪 guixi F 247
高邮 gaoyou F 248
个旧 gejiu F 249
高州 gaozhou F 250
格尔木 geermu F 251
古交 gujiao F 252
公主岭 gongzhuling F 253
盖州 gaizhou F 254
桂平 guiping F 255
广德 guangde F 256
革吉县 gejixian F 257
工布江达县 gongbujiangdaxian F 258
故城县 guchengxian F 259
广宁县 guangningxian F 260
珙县 gongxian F 261
甘孜县 ganzixian F 262
公安县 gonganxian F 263
皋兰县 gaolanxian F 264
贵南县 guinanxian F 265
瓜州县 guazhouxian F 266
广宗县 guangzongxian F 267
耿马傣族佤族自治县 gengmadaizuwazuzizhixian F 268
光泽县 guangzexian F 269
固镇县 guzhenxian F 270
甘泉县 ganquanxian F 271
广南县 guangnanxian F 272
高县 gaoxian F 273
光山县 guangshanxian F 274
巩留县 gongliuxian F 275
高雄 gaoxiong gx Z 276
H
杭州 hangzhou hz A 277
呼和浩特 huhehaote hhht B 278
哈尔滨 haerbin heb B 279
合肥 hefei hf B 280
海口 haikou hk B 281
邯郸 handan hd C 282
湖州 huzhou hz C 283
衡阳 hengyang hy C 284
惠州 huizhou hz C 285
衡水 hengshui hs D 286
葫芦岛 huludao hld D 287
鹤岗 hegang hg D 288
黑河 heihe hh D 289
淮安 huaian ha D 290
淮南 huainan hn D 291
淮北 huaibei hb D 292
菏泽 heze hz D 293
鹤壁 hebi hb D 294
黄石 huangshi hs D 295
黄冈 huanggang hg D 296
怀化 huaihua hh D 297
河源 heyuan hy D 298
贺州 hezhou hz D 299
河池 hechi hc D 300
汉中 hanzhong hz D 301
呼伦贝尔 hulunbeier hlbe E 302
红河 honghe hh E 303
海东 haidong hd E 304
海北 haibei hb E 305
黄南 huangnan hn E 306
海南 hainan hn E 307
海西 haixi hx E 308
哈密 hami hm E 309
和田 hetian ht E 310
汉川 hanchuan F 311
虎林 hulin F 312
和龙 helong F 313
海城 haicheng F 314
桦甸 huadian F 315
怀仁 huairen F 316
化州 huazhou F 317
洪湖 honghu F 318
合作 hezuo F 319
河津 hejin F 320
霍尔果斯 huoerguosi F 321
洪江 hongjiang F 322
珲春 huichun F 323
合山 heshan F 324
海林 hailin F 325
会理 huili F 326
华阴 huayin F 327
河间 hejian F 328
霍林郭勒 huolinguole F 329
鹤山 heshan F 330
霍州 huozhou F 331
海阳 haiyang F 332
辉县 huixian F 333
华亭 huating F 334
华蓥 huaying F 335
海安 haian F 336
海宁 haining F 337
韩城 hancheng F 338
黄骅 huanghua F 339
海伦 hailun F 340
侯马 houma F 341
横州 hengzhou F 342
胡杨河 huyanghe F 343
辉南县 huinanxian F 344
合浦县 hepuxian F 345
贺兰县 helanxian F 346
桓台县 huantaixian F 347
湖口县 hukouxian F 348
和静县 hejingxian F 349
桦南县 huananxian F 350
怀安县 huaianxian F 351
霍邱县 huoqiuxian F 352
河口瑶族自治县 hekouyaozuzizhixian F 353
华池县 huachixian F 354
河南蒙古族自治县 henanmengguzuzizhixian F 355
汉源县 hanyuanxian F 356
惠水县 huishuixian F 357
滑县 huaxian F 358
怀宁县 huainingxian F 359
汉寿县 hanshouxian F 360
和布克赛尔蒙古自治县 hebukesaiermengguzizhixian F 361
海晏县 haiyanxian F 362
黑山县 heishanxian F 363
海兴县 haixingxian F 364
黄梅县 huangmeixian F 365
会同县 huitongxian F 366
惠东县 huidongxian F 367
黄陵县 huanglingxian F 368
香港 xianggang hk Z 118
黄山 huangshan hs Z 369
J
济南 jinan jn B 370
吉林 jilin jl C 371
嘉兴 jiaxing jx C 372
金华 jinhua jh C 373
九江 jiujiang jj C 374
济宁 jining jn C 375
江门 jiangmen jm C 376
晋城 jincheng jc D 377
晋中 jinzhong jz D 378
锦州 jinzhou jz D 379
鸡西 jixi jx D 380
佳木斯 jiamusi jms D 381
景德镇 jingdezhen jdz D 382
吉安 jian ja D 383
焦作 jiaozuo jz D 384
荆门 jingmen jm D 385
荆州 jingzhou jz D 386
揭阳 jieyang jy D 387
嘉峪关 jiayuguan jyg E 388
金昌 jinchang jc E 389
酒泉 jiuquan jq E 390
江华瑶族自治县 jianghuayaozuzizhixian F 1038
江阴 jiangyin F 391
界首 jieshou F 392
靖西 jingxi F 393
建德 jiande F 394
靖江 jingjiang F 395
京山 jingshan F 396
监利 jianli F 397
江山 jiangshan F 398
胶州 jiaozhou F 399
介休 jiexiu F 400
蛟河 jiaohe F 401
江油 jiangyou F 402
晋江 jinjiang F 403
集安 jian F 404
建瓯 jianou F 405
吉首 jishou F 406
济源 jiyuan F 407
晋州 jinzhou F 408
津市 jinshi F 409
简阳 jianyang F 410
句容 jurong F 411
景洪 jinghong F 412
泾源县 jingyuanxian F 413
景宁畲族自治县 jingningshezuzizhixian F 414
吉隆县 jilongxian F 415
鸡泽县 jizexian F 416
伽师县 jiashixian F 417
江城哈尼族彝族自治县 jiangchenghanizuyizuzizhixian F 418
吉水县 jishuixian F 419
嘉祥县 jiaxiangxian F 420
江永县 jiangyongxian F 421
绩溪县 jixixian F 422
缙云县 jinyunxian F 423
绛县 jiangxian F 424
嘉禾县 jiahexian F 425
莒南县 junanxian F 426
金门县 jinmenxian F 427
靖边县 jingbianxian F 428
郏县 jiaxian F 429
静宁县 jingningxian F 430
静乐县 jinglexian F 431
金堂县 jintangxian F 432
泾川县 jingchuanxian F 433
吉安县 jianxian F 434
金乡县 jinxiangxian F 435
泾县 jingxian F 436
金溪县 jinxixian F 437
景泰县 jingtaixian F 438
嘉义 jiayi jy Z 439
井冈山 jinggangshan jgs Z 440
K
昆明 kunming km B 441
开封 kaifeng kf D 442
克拉玛依 kelamayi klmy E 443
克孜勒苏 kezilesu kzls E 444
喀什 kashen ks E 445
昆山 kunshan F 446
昆玉 kunyu F 447
开原 kaiyuan F 448
凯里 kaili F 449
开远 kaiyuan F 450
可克达拉 kekedala F 451
库车 kuche F 452
库尔勒 kuerle F 453
奎屯 kuitun F 454
康定 kangding F 455
开平 kaiping F 456
康平县 kangpingxian F 457
康保县 kangbaoxian F 458
康县 kangxian F 459
科尔沁左翼中旗 keerqinzuoyizhongqi F 460
L
拉萨 lasa ls B 461
兰州 lanzhou lz B 462
临沂 linyi ly C 463
洛阳 luoyang ly C 464
柳州 liuzhou lz C 465
廊坊 langfang lf D 466
临汾 linfen lf D 467
吕梁 lvliang ll D 468
辽阳 liaoyang ly D 469
辽源 liaoyuan ly D 470
连云港 lianyungang lyg D 471
丽水 lishui ls D 472
六安 luan la D 473
龙岩 longyan ly D 474
聊城 liaocheng lc D 475
漯河 luohe lh D 476
娄底 loudi ld D 477
来宾 laibin lb D 478
泸州 luzhou lz D 479
乐山 leshan ls D 480
凉山 liangshan ls D 481
六盘水 liupanshui lps D 482
丽江 lijiang lj E 483
临沧 lincang lc E 484
林芝 linzhi lz E 485
陇南 longnan ln E 486
临夏 linxia lx E 487
乐陵 leling F 488
浏阳 liuyang F 489
临江 linjiang F 490
老河口 laohekou F 491
禄丰 lufeng F 492
临清 linqing F 493
醴陵 liling F 494
龙南 longnan F 495
荔浦 lipu F 496
雷州 leizhou F 497
兰溪 lanxi F 498
龙港 longgang F 499
凌源 lingyuan F 500
龙井 longjing F 501
阆中 langzhong F 502
溧阳 liyang F 503
陆丰 lufeng F 504
灵宝 lingbao F 505
临海 linhai F 506
廉江 lianjiang F 507
耒阳 leiyang F 508
涟源 lianyuan F 509
罗定 luoding F 510
临湘 linxiang F 511
隆昌 longchang F 512
莱州 laizhou F 513
莱西 laixi F 514
连州 lianzhou F 515
乐昌 lechang F 516
泸水 lushui F 517
冷水江 lengshuijiang F 518
林州 linzhou F 519
利川 lichuan F 520
灵武 lingwu F 521
凌海 linghai F 522
滦州 luanzhou F 523
莱阳 laiyang F 524
龙泉 longquan F 525
庐山 lushan F 526
龙口 longkou F 527
乐平 leping F 528
龙门县 longmenxian F 529
利辛县 lixinxian F 530
罗田县 luotianxian F 531
临洮县 lintaoxian F 532
乐亭县 laotingxian F 533
灵台县 lingtaixian F 534
滦平县 luanpingxian F 535
龙游县 longyouxian F 536
洛南县 luonanxian F 537
隆安县 longanxian F 538
临城县 linchengxian F 539
浪卡子县 langkazixian F 540
临夏县 linxiaxian F 541
岚皋县 langaoxian F 542
陵川县 lingchuanxian F 543
轮台县 luntaixian F 544
利津县 lijinxian F 545
罗城仫佬族自治县 luochengmulaozuzizhixian F 546
泸西县 luxixian F 547
临猗县 linyixian F 548
碌曲县 luquxian F 549
芦溪县 luxixian F 550
鹿邑县 luyixian F 551
鹿寨县 luzhaixian F 552
理县 lixian F 553
临潭县 lintanxian F 554
隆德县 longdexian F 555
陆良县 luliangxian F 556
洛隆县 luolongxian F 557
乐业县 leyexian F 558
洛浦县 luopuxian F 559
滦南县 luannanxian F 560
连南瑶族自治县 liannanyaozuzizhixian F 561
栾川县 luanchuanxian F 562
龙陵县 longlingxian F 563
灵山县 lingshanxian F 564
龙胜各族自治县 longshenggezuzizhixian F 565
临高县 lingaoxian F 566
岚县 lanxian F 567
炉霍县 luhuoxian F 568
绿春县 lvchunxian F 569
龙里县 longlixian F 570
两当县 liangdangxian F 571
灵川县 lingchuanxian F 572
黎川县 lichuanxian F 573
M
绵阳 mianyang my C 574
牡丹江 mudanjiang mdj D 575
马鞍山 maanshan mas D 576
茂名 maoming mm D 577
梅州 meizhou mz D 578
眉山 meishan ms D 579
漠河 mohe F 580
明光 mingguang F 581
蒙自 mengzi F 582
茫崖 mangya F 583
穆棱 muleng F 584
米林 milin F 585
马尔康 maerkang F 586
孟州 mengzhou F 587
汨罗 miluo F 588
密山 mishan F 589
梅河口 meihekou F 590
麻城 macheng F 591
弥勒 mile F 592
满洲里 manzhouli F 593
绵竹 mianzhu F 594
玛纳斯县 manasixian F 595
眉县 meixian F 596
马边彝族自治县 mabianyizuzizhixian F 597
玛多县 maduoxian F 598
木兰县 mulanxian F 599
弥渡县 miduxian F 600
渑池县 mianchixian F 601
玛沁县 maqinxian F 602
麻江县 majiangxian F 603
冕宁县 mianningxian F 604
木垒哈萨克自治县 muleihasakezizhixian F 605
蒙城县 mengchengxian F 606
闽清县 minqingxian F 607
明溪县 mingxixian F 608
墨竹工卡县 mozhugongkaxian F 609
玛曲县 maquxian F 610
勐腊县 menglaxian F 611
N
南京 nanjing nj A 612
宁波 ningbo nb B 613
南昌 nanchang nc B 614
南宁 nanning nn B 615
南通 nantong nt C 616
南阳 nanyang ny C 617
南平 nanping np D 618
宁德 ningde nd D 619
内江 neijiang nj D 620
南充 nanchong nc D 621
怒江 nujiang nj E 622
那曲 naqu nq E 623
宁国 ningguo F 624
宁安 ningan F 625
南雄 nanxiong F 626
南安 nanan F 627
嫩江 nenjiang F 628
南宫 nangong F 629
宁乡 ningxiang F 630
讷河 nehe F 631
宁明县 ningmingxian F 632
宁海县 ninghaixian F 633
宁洱哈尼族彝族自治县 ningerhanizuyizuzizhixian F 634
南岔县 nanchaxian F 635
南丰县 nanfengxian F 636
南陵县 nanlingxian F 637
南澳县 nanaoxian F 638
南漳县 nanzhangxian F 639
尼木县 nimuxian F 640
南召县 nanzhaoxian F 641
宁都县 ningdouxian F 642
南靖县 nanjingxian F 643
南乐县 nanlexian F 644
南昌县 nanchangxian F 645
宁津县 ningjinxian F 646
宁蒗彝族自治县 ninglangyizuzizhixian F 647
P
莆田 putian pt C 648
盘锦 panjin pj D 649
萍乡 pingxiang px D 650
平顶山 pingdingshan pds D 651
濮阳 puyang py D 652
攀枝花 panzhihua pzh D 653
普洱 puer pe E 654
平凉 pingliang pl E 655
邳州 pizhou F 656
平泉 pingquan F 657
盘州 panzhou F 658
普宁 puning F 659
彭州 pengzhou F 660
平湖 pinghu F 661
凭祥 pingxiang F 662
磐石 panshi F 663
平果 pingguo F 664
平度 pingdu F 665
浦北县 pubeixian F 666
平和县 pinghexian F 667
蒲江县 pujiangxian F 668
平阴县 pingyinxian F 669
平阳县 pingyangxian F 670
平江县 pingjiangxian F 671
鄱阳县 poyangxian F 672
普格县 pugexian F 673
普安县 puanxian F 674
平昌县 pingchangxian F 675
濮阳县 puyangxian F 676
蓬溪县 pengxixian F 677
彭水苗族土家族自治县 pengshuimiaozutujiazuzizhixian F 678
蒲城县 puchengxian F 679
平罗县 pingluoxian F 680
平邑县 pingyixian F 681
平舆县 pingyuxian F 682
Q
青岛 qingdao qd B 683
秦皇岛 qinhuangdao qhd C 684
泉州 quanzhou qz C 685
齐齐哈尔 qiqihaer qqhe D 686
七台河 qitaihe qth D 687
衢州 quzhou qz D 688
清远 qingyuan qy D 689
钦州 qinzhou qz D 690
黔西南 qianxinan qxn D 691
黔东南 qiandongnan qdn D 692
黔南 qiannan qn D 693
曲靖 qujing qj E 694
庆阳 qingyang qy E 695
青州 qingzhou F 696
清镇 qingzhen F 697
曲阜 qufu F 698
邛崃 qionglai F 699
祁阳 qiyang F 700
潜江 qianjiang F 701
潜山 qianshan F 702
启东 qidong F 703
黔西 qianxi F 704
沁阳 qinyang F 705
琼海 qionghai F 706
栖霞 qixia F 707
迁安 qianan F 708
青铜峡 qingtongxia F 709
青龙满族自治县 qinglongmanzuzizhixian F 710
清水河县 qingshuihexian F 711
晴隆县 qinglongxian F 712
琼中黎族苗族自治县 qiongzhonglizumiaozuzizhixian F 713
淇县 qixian F 714
全州县 quanzhouxian F 715
庆云县 qingyunxian F 716
全椒县 quanjiaoxian F 717
青阳县 qingyangxian F 718
青神县 qingshenxian F 719
犍为县 qianweixian F 720
庆安县 qinganxian F 721
清徐县 qingxuxian F 722
曲周县 quzhouxian F 723
曲麻莱县 qumalaixian F 724
庆元县 qingyuanxian F 725
邱县 qiuxian F 726
乾安县 qiananxian F 727
R
日照 rizhao rz D 728
日喀则 rikaze rkz E 729
乳山 rushan F 730
任丘 renqiu F 731
瑞丽 ruili F 732
瑞昌 ruichang F 733
仁怀 renhuai F 734
荣成 rongcheng F 735
汝州 ruzhou F 736
如皋 rugao F 737
瑞金 ruijin F 738
瑞安 ruian F 739
仁布县 renbuxian F 740
若尔盖县 ruoergaixian F 741
日土县 rituxian F 742
饶河县 raohexian F 743
芮城县 ruichengxian F 744
饶阳县 raoyangxian F 745
S
上海 shanghai sh S 10
深圳 shenzhen sz A 746
石家庄 shijiazhuang sjz B 747
沈阳 shenyang sy B 748
苏州 suzhou sz B 749
绍兴 shaoxing sx C 750
汕头 shantou st C 751
三亚 sanya sy C 752
朔州 shuozhou sz D 753
四平 siping sp D 754
松原 songyuan sy D 755
双鸭山 shuangyashan sys D 756
绥化 suihua sh D 757
宿迁 suqian sq D 758
宿州 suzhou sz D 759
三明 sanming sm D 760
上饶 shangrao sr D 761
三门峡 sanmenxia smx D 762
商丘 shangqiu sq D 763
十堰 shiyan sy D 764
随州 suizhou sz D 765
邵阳 shaoyang sy D 766
韶关 shaoguan sg D 767
汕尾 shanwei sw D 768
三沙 sansha ss D 769
遂宁 suining sn D 770
商洛 shangluo sl D 771
山南 shannan sn E 772
石嘴山 shizuishan szs E 773
绥芬河 suifenhe F 774
舒兰 shulan F 775
韶山 shaoshan F 776
邵武 shaowu F 777
什邡 shenfang F 778
三河 sanhe F 779
神木 shenmu F 780
水富 shuifu F 781
四会 sihui F 782
深州 shenzhou F 783
邵东 shaodong F 784
尚志 shangzhi F 785
双辽 shuangliao F 786
松滋 songzi F 787
沙河 shahe F 788
双河 shuanghe F 789
寿光 shouguang F 790
嵊州 shengzhou F 791
石首 shishou F 792
射洪 shehong F 793
石河子 shihezi F 794
石狮 shishi F 795
沙湾 shawan F 796
师宗县 shizongxian F 797
遂川县 suichuanxian F 798
神池县 shenchixian F 799
沈丘县 shenqiuxian F 800
三原县 sanyuanxian F 801
色达县 sedaxian F 802
松溪县 songxixian F 803
孙吴县 sunwuxian F 804
四子王旗 siziwangqi F 805
嵩县 songxian F 806
濉溪县 suixixian F 807
鄯善县 shanshanxian F 808
涉县 shexian F 809
肃南裕固族自治县 sunanyuguzuzizhixian F 810
石林彝族自治县 shilinyizuzizhixian F 811
萨迦县 sajiaxian F 812
睢宁县 suiningxian F 813
上思县 shangsixian F 814
双峰县 shuangfengxian F 815
寿阳县 shouyangxian F 816
绥中县 suizhongxian F 817
睢县 suixian F 818
石城县 shichengxian F 819
商水县 shangshuixian F 820
索县 suoxian F 821
石渠县 shiquxian F 822
苏尼特右旗 suniteyouqi F 823
深泽县 shenzexian F 824
山丹县 shandanxian F 825
顺平县 shunpingxian F 826
桑植县 sangzhixian F 827
宿松县 susongxian F 828
商都县 shangdouxian F 829
石门县 shimenxian F 830
寿宁县 shouningxian F 831
遂平县 suipingxian F 832
石台县 shitaixian F 833
上栗县 shanglixian F 834
上杭县 shanghangxian F 835
泗县 sixian F 836
双湖县 shuanghuxian F 837
山阳县 shanyangxian F 838
三穗县 sansuixian F 839
申扎县 shenzhaxian F 840
T
天津 tianjin tj A 841
太原 taiyuan ty B 842
唐山 tangshan ts C 843
泰州 taizhou tz C 844
台州 taizhou tz C 845
铁岭 tieling tl D 846
通化 tonghua th D 847
铜陵 tongling tl D 848
泰安 taian ta D 849
铜仁 tongren tr D 850
铜川 tongchuan tc D 851
通辽 tongliao tl E 852
天水 tianshui ts E 853
吐鲁番 tulufan tlf E 854
塔城 tacheng tc E 855
泰兴 taixing F 856
腾冲 tengchong F 857
天门 tianmen F 858
天长 tianchang F 859
台山 taishan F 860
洮南 taonan F 861
调兵山 tiaobingshan F 862
桐乡 tongxiang F 863
图木舒克 tumushuke F 864
铁力 tieli F 865
太仓 taicang F 866
滕州 tengzhou F 867
同江 tongjiang F 868
铁门关 tiemenguan F 869
桐城 tongcheng F 870
同仁 tongren F 871
图们 tumen F 872
田林县 tianlinxian F 873
太白县 taibaixian F 874
天镇县 tianzhenxian F 875
通海县 tonghaixian F 876
通道侗族自治县 tongdaodongzuzizhixian F 877
唐县 tangxian F 878
潼关县 tongguanxian F 879
台江县 taijiangxian F 880
郯城县 tanchengxian F 881
泰和县 taihexian F 882
铜鼓县 tongguxian F 883
通城县 tongchengxian F 884
桐柏县 tongbaixian F 885
天等县 tiandengxian F 886
太康县 taikangxian F 887
台北 taibei tb Z 888
台中 taizhong tz Z 889
台南 tainan tn Z 890
W
武汉 wuhan wh A 891
无锡 wuxi wx B 892
温州 wenzhou wz B 893
乌鲁木齐 wulumuqi wlmq B 894
芜湖 wuhu wh C 895
潍坊 weifang wf C 896
威海 weihai wh C 897
梧州 wuzhou wz D 898
渭南 weinan wn D 899
乌海 wuhai wh E 900
乌兰察布 wulanchabu wlcb E 901
文山 wenshan ws E 902
武威 wuwei ww E 903
吴忠 wuzhong wz E 904
吴川 wuchuan F 905
无为 wuwei F 906
瓦房店 wafangdian F 907
万宁 wanning F 908
五指山 wuzhishan F 909
乌苏 wusu F 910
五常 wuchang F 911
五家渠 wujiaqu F 912
文昌 wenchang F 913
舞钢 wugang F 914
武冈 wugang F 915
武安 wuan F 916
温岭 wenling F 917
乌兰浩特 wulanhaote F 918
武穴 wuxue F 919
万源 wanyuan F 920
卫辉 weihui F 921
五大连池 wudalianchi F 922
万年县 wannianxian F 923
翁牛特旗 wengniuteqi F 924
武胜县 wushengxian F 925
五台县 wutaixian F 926
武城县 wuchengxian F 927
望江县 wangjiangxian F 928
吴堡县 wubaoxian F 929
五莲县 wulianxian F 930
五华县 wuhuaxian F 931
武陟县 wuzhixian F 932
武功县 wugongxian F 933
威信县 weixinxian F 934
旺苍县 wangcangxian F 935
乌拉特前旗 wulateqianqi F 936
维西傈僳族自治县 weixilisuzuzizhixian F 937
武平县 wupingxian F 938
万载县 wanzaixian F 939
乌什县 wushenxian F 940
武山县 wushanxian F 941
围场满族蒙古族自治县 weichangmanzumengguzuzizhixian F 942
渭源县 weiyuanxian F 943
温宿县 wensuxian F 944
乌审旗 wushenqi F 945
武宁县 wuningxian F 946
望都县 wangdouxian F 947
武夷山 wuyishan wys Z 948
X
西安 xian xa A 949
厦门 xiamen xm B 950
西宁 xining xn B 951
徐州 xuzhou xz C 952
襄阳 xiangyang xy C 953
咸阳 xianyang xy C 954
邢台 xingtai xt D 955
忻州 xinzhou xz D 956
宣城 xuancheng xc D 957
新余 xinyu xy D 958
新乡 xinxiang xx D 959
许昌 xuchang xc D 960
信阳 xinyang xy D 961
孝感 xiaogan xg D 962
咸宁 xianning xn D 963
湘潭 xiangtan xt D 964
湘西 xiangxi xx D 965
兴安 xingan xa E 966
锡林郭勒 xilinguole xlgl E 967
西双版纳 xishuangbanna xsbn E 968
孝义 xiaoyi F 969
项城 xiangcheng F 970
新泰 xintai F 971
信宜 xinyi F 972
辛集 xinji F 973
新沂 xinyi F 974
兴宁 xingning F 975
湘乡 xiangxiang F 976
旬阳 xunyang F 977
兴化 xinghua F 978
新郑 xinzheng F 979
新乐 xinle F 980
仙桃 xiantao F 981
兴仁 xingren F 982
兴城 xingcheng F 983
新密 xinmi F 984
兴平 xingping F 985
新星 xinxing F 986
香格里拉 xianggelila F 987
兴义 xingyi F 988
锡林浩特 xilinhaote F 989
西昌 xichang F 990
新民 xinmin F 991
荥阳 xingyang F 992
宣威 xuanwei F 993
襄城县 xiangchengxian F 994
新兴县 xinxingxian F 995
西充县 xichongxian F 996
西乡县 xixiangxian F 997
息县 xixian F 998
循化撒拉族自治县 xunhuasalazuzizhixian F 999
忻城县 xinchengxian F 1000
习水县 xishuixian F 1001
新县 xinxian F 1002
新源县 xinyuanxian F 1003
西畴县 xichouxian F 1004
修水县 xiushuixian F 1005
兴和县 xinghexian F 1006
新蔡县 xincaixian F 1007
徐闻县 xuwenxian F 1008
兴县 xingxian F 1009
献县 xianxian F 1010
叙永县 xuyongxian F 1011
小金县 xiaojinxian F 1012
孝昌县 xiaochangxian F 1013
宣汉县 xuanhanxian F 1014
襄垣县 xiangyuanxian F 1015
淅川县 xichuanxian F 1016
新巴尔虎右旗 xinbaerhuyouqi F 1017
象山县 xiangshanxian F 1018
逊克县 xunkexian F 1019
岫岩满族自治县 xiuyanmanzuzizhixian F 1020
修文县 xiuwenxian F 1021
夏津县 xiajinxian F 1022
新绛县 xinjiangxian F 1023
新平彝族傣族自治县 xinpingyizudaizuzizhixian F 1024
香河县 xianghexian F 1025
隰县 xixian F 1026
新竹 xinzhu xz Z 1027
Y
银川 yinchuan yc B 1028
盐城 yancheng yc C 1029
扬州 yangzhou yz C 1030
烟台 yantai yt C 1031
宜昌 yichang yc C 1032
岳阳 yueyang yy C 1033
阳泉 yangquan yq D 1034
运城 yuncheng yc D 1035
营口 yingkou yk D 1036
延边 yanbian yb D 1037
伊春 yichun yc D 1039
鹰潭 yingtan yt D 1040
宜春 yichun yc D 1041
益阳 yiyang yy D 1042
永州 yongzhou yz D 1043
阳江 yangjiang yj D 1044
云浮 yunfu yf D 1045
玉林 yulin yl D 1046
宜宾 yibin yb D 1047
雅安 yaan ya D 1048
延安 yanan ya D 1049
榆林 yulin yl D 1050
玉溪 yuxi yx E 1051
玉树 yushu ys E 1052
伊犁 yili yl E 1053
义乌 yiwu F 1054
扬中 yangzhong F 1055
沅江 yuanjiang F 1056
宜都 yidou F 1057
延吉 yanji F 1058
榆树 yushu F 1059
仪征 yizheng F 1060
玉环 yuhuan F 1061
禹州 yuzhou F 1062
乐清 yueqing F 1063
余姚 yuyao F 1064
义马 yima F 1065
永康 yongkang F 1066
永济 yongji F 1067
宜城 yicheng F 1068
阳春 yangchun F 1069
应城 yingcheng F 1070
牙克石 yakeshi F 1071
永安 yongan F 1072
原平 yuanping F 1073
英德 yingde F 1074
禹城 yucheng F 1075
玉门 yumen F 1076
永城 yongcheng F 1077
宜兴 yixing F 1078
伊宁 yining F 1079
永善县 yongshanxian F 1080
榆社县 yushexian F 1081
永吉县 yongjixian F 1082
伊吾县 yiwuxian F 1083
阳新县 yangxinxian F 1084
云县 yunxian F 1085
永泰县 yongtaixian F 1086
铅山县 yanshanxian F 1087
于都县 yudouxian F 1088
依安县 yianxian F 1089
盐池县 yanchixian F 1090
伊金霍洛旗 yijinhuoluoqi F 1091
郓城县 yunchengxian F 1092
永和县 yonghexian F 1093
沿河土家族自治县 yanhetujiazuzizhixian F 1094
郧西县 yunxixian F 1095
玉屏侗族自治县 yupingdongzuzizhixian F 1096
阳西县 yangxixian F 1097
翼城县 yichengxian F 1098
玉田县 yutianxian F 1099
黟县 yixian F 1100
永寿县 yongshouxian F 1101
鄢陵县 yanlingxian F 1102
永宁县 yongningxian F 1103
岳阳县 yueyangxian F 1104
仪陇县 yilongxian F 1105
尤溪县 youxixian F 1106
伊川县 yichuanxian F 1107
洋县 yangxian F 1108
亚东县 yadongxian F 1109
岳池县 yuechixian F 1110
盂县 yuxian F 1111
玉山县 yushanxian F 1112
云龙县 yunlongxian F 1113
盐源县 yanyuanxian F 1114
岳普湖县 yuepuhuxian F 1115
攸县 youxian F 1116
焉耆回族自治县 yanqihuizuzizhixian F 1117
姚安县 yaoanxian F 1118
阳原县 yangyuanxian F 1119
余庆县 yuqingxian F 1120
永登县 yongdengxian F 1121
英吉沙县 yingjishaxian F 1122
延川县 yanchuanxian F 1123
砚山县 yanshanxian F 1124
荥经县 yingjingxian F 1125
Z
郑州 zhengzhou zz B 1126
镇江 zhenjiang zj C 1127
漳州 zhangzhou zz C 1128
淄博 zibo zb C 1129
株洲 zhuzhou zz C 1130
珠海 zhuhai zh C 1131
湛江 zhanjiang zj C 1132
中山 zhongshan zs C 1133
遵义 zunyi zy C 1134
张家口 zhangjiakou zjk D 1135
舟山 zhoushan zs D 1136
枣庄 zaozhuang zz D 1137
周口 zhoukou zk D 1138
驻马店 zhumadian zmd D 1139
肇庆 zhaoqing zq D 1140
自贡 zigong zg D 1141
资阳 ziyang zy D 1142
昭通 zhaotong zt E 1143
张掖 zhangye zy E 1144
中卫 zhongwei zw E 1145
子长 zichang F 1146
肇东 zhaodong F 1147
诸暨 zhuji F 1148
招远 zhaoyuan F 1149
资兴 zixing F 1150
邹平 zouping F 1151
漳平 zhangping F 1152
张家港 zhangjiagang F 1153
遵化 zunhua F 1154
钟祥 zhongxiang F 1155
扎兰屯 zhalantun F 1156
庄河 zhuanghe F 1157
樟树 zhangshu F 1158
枝江 zhijiang F 1159
邹城 zoucheng F 1160
枣阳 zaoyang F 1161
诸城 zhucheng F 1162
涿州 zhuozhou F 1163
卓尼县 zhuonixian F 1164
枞阳县 zongyangxian F 1165
张家川回族自治县 zhangjiachuanhuizuzizhixian F 1166
正蓝旗 zhenglanqi F 1167
柞水县 zhashuixian F 1168
肇州县 zhaozhouxian F 1169
紫金县 zijinxian F 1170
中方县 zhongfangxian F 1171
杂多县 zaduoxian F 1172
扎赉特旗 zhalaiteqi F 1173
赞皇县 zanhuangxian F 1174
资源县 ziyuanxian F 1175
资溪县 zixixian F 1176
枣强县 zaoqiangxian F 1177
泽普县 zepuxian F 1178
周宁县 zhouningxian F 1179
准格尔旗 zhungeerqi F 1180
漳浦县 zhangpuxian F 1181
长子县 zhangzixian F 1182
扎鲁特旗 zhaluteqi F 1183
扎囊县 zhanangxian F 1184
正阳县 zhengyangxian F 1185
镇巴县 zhenbaxian F 1186
梓潼县 zitongxian F 1187
张家界 zhangjiajie zjj Z 1188
`;
